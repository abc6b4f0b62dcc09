import { type Cierre, esAutomatico } from '@/lib/caja/cierre';
import {
  TIPO_OE_CONTROL_INTERNO,
  TIPOS_OPERACION_ESPECIAL,
} from '@/lib/fiscal/catalogos/operacionesEspeciales';
import { Bajada, Chico, CodigoDte, Fila, Sec } from '@/ui';
import { e } from '../estilos';

const NOTA_DEL_SISTEMA = /^cierre autom[aá]tico/i;

/** What the close itself says, whether or not its day could be read. */
export function PieDelCierre({ cierre }: { cierre: Cierre }) {
  const { tipo_documento: tipo, doc_del, doc_al, notas } = cierre;
  return (
    <>
      {!!doc_del?.trim() && (
        <>
          <Sec titulo="Detalle fiscal" />
          <Fila
            izquierda={<CodigoDte>{tipo ?? '—'}</CodigoDte>}
            titulo={tipo ? TIPOS_OPERACION_ESPECIAL[tipo].label : '—'}
            detalle={doc_del === doc_al ? `N° ${doc_del}` : `Del ${doc_del} al ${doc_al ?? '—'}`}
          />
          <Chico>
            {tipo === TIPO_OE_CONTROL_INTERNO
              ? 'Es el rango que va al Evento de Operaciones Especiales, salvo que ese día tenga su corte Z en el libro.'
              : 'Es el rango que va al Evento de Operaciones Especiales. Sale de tu libro de Facturas Simplificadas, no se teclea.'}
          </Chico>
        </>
      )}
      {!!notas && !NOTA_DEL_SISTEMA.test(notas) && (
        <>
          <Sec chica titulo="Nota del cierre" />
          <Bajada>{`«${notas}»`}</Bajada>
        </>
      )}
      <Chico style={[e.titulo, e.centrado]}>
        {esAutomatico(cierre)
          ? 'Este cierre lo hizo Quintavela Tesmo solo, con los documentos del día.'
          : 'Cierre registrado a mano.'}
      </Chico>
    </>
  );
}

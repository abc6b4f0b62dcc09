/*
 * Lets sales into a liquidation by two ways: a touch on one of the loaded documents, or a form for
 * those entered by hand. Both end in `addLCItem`, and the draft's `lc_items` is the one source for
 * the checked cards, the search for duplicates and the rows at the foot. The loaded sales are
 * handed to `MarcoDeItems` as its list, with the chosen rows and the form as the end of that same
 * list.
 */
import { useCallback, useState } from 'react';
import { StyleSheet } from 'react-native';
import { pulsoDe } from '@/lib/device/haptica';
import { showAlert } from '@/lib/device/showAlert';
import { nombreDte } from '@/lib/fiscal/tiposDte';
import { useEstable } from '@/lib/hooks/useEstable';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { useInvoiceStore } from '@/stores/factura/useInvoiceStore';
import { Boton, Campos, Carta, Chico, Columna, Dos, Grupo, H2, Sec } from '@/ui';
import { CampoMonto } from '@/ui/controles/CampoMonto';
import { Select } from '@/ui/older/Select';
import { app } from '@/ui/tokens';
import { BotonQueDice } from '../BotonQueDice';
import { EnDosRenglones } from '../EnDosRenglones';
import { MarcoDeItems } from '../items/MarcoDeItems';
import { CabezaDelFormulario } from './CabezaDelFormulario';
import { CampoCodigo, CampoFecha } from './camposDelDocumento';
import { FilaDeRegistro } from './FilaDeRegistro';
import {
  type DocumentoLiquidable,
  faltaEnElLiquidado,
  LIQUIDADO_VACIO,
  type LiquidadoEscrito,
  liquidadoDe,
  liquidadoEscrito,
  totalLiquidado,
} from './liquidado';
import { ALTO_DE_DISPONIBLE, altoDeLoDevuelto, Disponible, SinDocumentos } from './PorLiquidar';
import type { PropsDelRegistro } from './PropsDelRegistro';
import { usePorLiquidar } from './usePorLiquidar';

/**
 * The values are the codes stored in `tipoDte`. They are the same three kinds that the notice for
 * no documents names.
 */
const TIPOS = [
  { value: '01', label: 'Factura (01)' },
  { value: '03', label: 'CCF (03)' },
  { value: '11', label: 'FEX (11)' },
];

/** The sales that a Comprobante de Liquidación settles. */
export function Liquidados({ borrador }: PropsDelRegistro) {
  const { lc_items: liquidados, client_name } = borrador;
  const { addLCItem, removeLCItem } = useInvoiceStore.getState();
  // Kept here and not inside the form: the "Agregar documento" button sits outside it and needs
  // the texts, and closing with "Cancelar" leaves them for the next opening.
  const [escrito, setEscrito] = useState(LIQUIDADO_VACIO);
  const [abierto, setAbierto] = useState(false);

  const porLiquidar = usePorLiquidar(borrador);
  // No data yet counts as no rows. `SinDocumentos` then tells apart a load under way, a failed one
  // and a true absence of sales.
  const disponibles = porLiquidar.datos ?? [];

  // `dibujar` depends on this function and `Disponible` is memoised, so a new function on each
  // render would draw the cards again without need.
  const alternar = useEstable((documento: DocumentoLiquidable) => {
    // The generation code links a loaded sale with its entry in the draft, while the removal takes
    // the entry's own `id`. A document entered by hand with the same code therefore also shows as
    // checked, and touching its card takes it out.
    const suyo = liquidados.find((uno) => uno.numeroDocumento === documento.generation_code);
    if (suyo) return removeLCItem(suyo.id);
    addLCItem(liquidadoDe(documento));
    pulsoDe('exito');
  });
  // `liquidados` has to be among the dependencies: the cards read their check from it, and an
  // older function would go on drawing the previous choice.
  const dibujar = useCallback(
    (documento: DocumentoLiquidable) => (
      <Disponible
        documento={documento}
        elegido={liquidados.some((uno) => uno.numeroDocumento === documento.generation_code)}
        alTocar={alternar}
      />
    ),
    [liquidados, alternar],
  );
  // Puts the written document in the draft. Texts that do not yet make a document give nothing,
  // and the form stays as it is.
  const agregar = () => {
    const nuevo = liquidadoEscrito(escrito);
    if (!nuevo) return;
    // Compares with the whole list, whether an entry came from a card or from the form. It returns
    // before the form is cleared, so the number can be corrected in place.
    if (liquidados.some((uno) => uno.numeroDocumento === nuevo.numeroDocumento))
      return showAlert(
        'Ya está en la lista',
        'Cada documento se liquida una sola vez. Quítalo de la lista si quieres cambiarlo.',
      );
    addLCItem(nuevo);
    // The type stays for the next document: after adding a "03", the form is empty with "03" still
    // selected.
    setEscrito({ ...LIQUIDADO_VACIO, tipoDte: escrito.tipoDte });
    setAbierto(false);
    pulsoDe('exito');
  };

  // Goes at the foot of the list, so it scrolls with the cards and is there even when no sale was
  // found. The form and the button that opens it take turns by `abierto`.
  const elegidos = (
    <>
      {liquidados.length > 0 && (
        <>
          <Sec chica titulo={`Documentos liquidados (${liquidados.length})`} />
          <Grupo sangria={16}>
            {liquidados.map((uno) => (
              <FilaDeRegistro
                key={uno.id}
                titulo={`DTE: ${nombreDte(uno.tipoDte, 'referencia')}`}
                codigo={uno.numeroDocumento}
                montos={`Monto Total: ${formatCurrency(totalLiquidado(uno))}`}
                alQuitar={() => removeLCItem(uno.id)}
              />
            ))}
          </Grupo>
        </>
      )}
      {abierto ? (
        <Formulario
          escrito={escrito}
          cambiar={(cambios) => setEscrito((antes) => ({ ...antes, ...cambios }))}
          alCancelar={() => setAbierto(false)}
        />
      ) : (
        <Boton
          variante="contorno"
          punteado
          icono="mas"
          onPress={() => setAbierto(true)}
          style={e.abajo}
        >
          <EnDosRenglones>Ingresar documento manualmente (físico o externo)</EnDosRenglones>
        </Boton>
      )}
    </>
  );

  // One settled document is enough for `listo`. While the form is open the frame is given its
  // button, which says what is still missing; otherwise it gets false. `alto` and `altoDeMas` give
  // the height of a row and what a returned amount adds to it, and must match what `Disponible`
  // draws.
  return (
    <MarcoDeItems
      borrador={borrador}
      listo={liquidados.length > 0}
      boton={
        abierto && (
          <BotonQueDice falta={faltaEnElLiquidado(escrito)} onPress={agregar}>
            Agregar documento
          </BotonQueDice>
        )
      }
      lista={{
        filas: disponibles,
        claveDe,
        dibujar,
        alto: ALTO_DE_DISPONIBLE,
        altoDeMas: altoDeLoDevuelto,
        sinRayas: true,
        vacia: <SinDocumentos carga={porLiquidar} mandante={client_name} />,
        pie: elegidos,
      }}
    >
      <Carta style={e.mandante}>
        <H2>Liquidación a: {client_name || '—'}</H2>
        <Chico>
          Selecciona los documentos que emitiste a cuenta de este mandante. Solo aparecen DTEs
          aceptados por Hacienda emitidos con "Venta a cuenta de terceros".
        </Chico>
      </Carta>
      {disponibles.length > 0 && (
        <Sec chica titulo={`Documentos disponibles (${disponibles.length})`} style={e.titulo} />
      )}
    </MarcoDeItems>
  );
}

/**
 * Each inner list is a row of fields, and the last one holds a single field. `as const` keeps the
 * names as literals, which lets `escrito[campo]` be checked against the form's type; the first
 * name of a row is also its key.
 */
const MONTOS = [
  [
    ['Gravado ($)', 'gravada'],
    ['IVA ($)', 'iva'],
  ],
  [
    ['Exento ($)', 'exenta'],
    ['No Sujeto ($)', 'noSujeta'],
  ],
  [['Exportaciones ($)', 'exportaciones']],
] as const;

/**
 * Stands outside the component so the list gets the same function on every render.
 */
const claveDe = ({ id }: DocumentoLiquidable) => id;

interface PropsDelFormulario {
  escrito: LiquidadoEscrito;
  /**
   * Receives only the fields that changed; the parent merges them over its latest texts, so two
   * changes in a row are both kept.
   */
  cambiar: (cambios: Partial<LiquidadoEscrito>) => void;
  alCancelar: () => void;
}

function Formulario({ escrito, cambiar, alCancelar }: PropsDelFormulario) {
  return (
    <Carta style={e.abajo}>
      <CabezaDelFormulario titulo="Documento manual" alCancelar={alCancelar} />
      <Select
        label="Tipo de DTE a liquidar"
        placeholder="Tipo de DTE"
        searchable={false}
        options={TIPOS}
        value={escrito.tipoDte}
        onChange={(tipoDte) => cambiar({ tipoDte })}
      />
      <Campos>
        <CampoCodigo
          value={escrito.numeroDocumento}
          onChangeText={(numeroDocumento) => cambiar({ numeroDocumento })}
        />
        <CampoFecha
          pasada
          etiqueta="Fecha de la operación"
          value={escrito.fecha}
          onChangeText={(fecha) => cambiar({ fecha })}
        />
        {MONTOS.map((pareja) => (
          <Dos key={pareja[0][1]}>
            {pareja.map(([etiqueta, campo]) => (
              <Columna key={campo}>
                <CampoMonto
                  etiqueta={etiqueta}
                  placeholder="0.00"
                  value={escrito[campo]}
                  onChangeText={(texto) => cambiar({ [campo]: texto })}
                />
              </Columna>
            ))}
          </Dos>
        ))}
      </Campos>
    </Carta>
  );
}

const e = StyleSheet.create({
  mandante: { gap: 6, marginBottom: 12, borderWidth: 1, borderColor: app.verde },
  titulo: { marginTop: 8, marginBottom: 10 },
  abajo: { marginTop: 16 },
});

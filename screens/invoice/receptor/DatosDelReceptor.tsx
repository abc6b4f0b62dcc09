/*
 * Renders the fields that identify an invoice's receptor and tell where to find them, as the
 * document type's entry in RECEPTOR asks for them. Values come down in `receptor`, and each edit
 * goes back up through `alCambiar` as a partial change, which comes back as new props. The type,
 * total and items of `borrador` settle how firmly the identity is asked for. Choosing another kind
 * of document also writes to the invoice store at once, which typing in a field doesn't do.
 */
import type { TextInput } from 'react-native';
import { TIPO_DOC_NIT, TIPOS_DOCUMENTO } from '@/lib/fiscal/catalogos/documentosDeIdentidad';
import { MONTO_LEGAL_FE } from '@/lib/fiscal/montoLegal';
import { selectoresDeLugar } from '@/lib/fiscal/territorio/selectoresDeLugar';
import { tiposDte } from '@/lib/fiscal/tiposDte';
import { DocumentoIdentidadInput } from '@/screens/comunes/DocumentoIdentidadInput';
import { Input } from '@/screens/comunes/Input';
import { useSelectorDeActividad } from '@/screens/comunes/selectores';
import type { Borrador } from '@/stores/factura/borrador';
import { useInvoiceStore } from '@/stores/factura/useInvoiceStore';
import { Aviso } from '@/ui';
import { Select } from '@/ui/older/Select';
import { RECEPTOR } from '../porTipo';
import {
  conNumero,
  conTipoDeDocumento,
  esGrande,
  numeroDe,
  type Receptor,
  telefonoPara,
} from './receptor';
import type { ErroresDelReceptor } from './reglaDeContinuar';

/**
 * From the widest level to the narrowest. The index ties a name to its entry in `lugar` and to the
 * level before it, which the placeholder asks for first, so this order can't change alone.
 */
const LUGARES = ['departamento', 'municipio', 'distrito'] as const;

/**
 * For a draft without items, whose total can't tell yet on which side of the limit the sale will
 * end.
 */
const PISTA_SIN_ITEMS = `Todavía no cargaste los ítems. Si la venta llega a $${MONTO_LEGAL_FE}, Hacienda exige identificar al cliente — conviene llenarlo ahora.`;
const PISTA_OPCIONAL = `Opcional bajo $${MONTO_LEGAL_FE}. Desde $${MONTO_LEGAL_FE} Hacienda exige identificar al cliente.`;

/** How firmly the identity is asked for: a small sale can do without. */
function exigenciaDeIdentidad({ document_type, total, items }: Borrador) {
  // The limit itself counts as reached: a total equal to MONTO_LEGAL_FE makes the identity
  // compulsory. A type that admits no anonymous receptor asks for it whatever the total, even with
  // no items. No `pista` is returned here, so the number field shows no hint.
  if (!RECEPTOR[document_type].anonimo || total >= MONTO_LEGAL_FE)
    return { exigida: true, enTipo: ' (obligatorio)', enNumero: ' (obligatorio)' };
  // Both results leave the number optional for now and differ in wording only: without items the
  // labels name the amount from which it is needed, with items below the limit the number is
  // plainly optional.
  return items.length === 0
    ? {
        exigida: false,
        enTipo: ` (desde $${MONTO_LEGAL_FE})`,
        enNumero: ` (obligatorio desde $${MONTO_LEGAL_FE})`,
        pista: PISTA_SIN_ITEMS,
      }
    : { exigida: false, enTipo: '', enNumero: ' (opcional)', pista: PISTA_OPCIONAL };
}

interface Props {
  borrador: Borrador;
  receptor: Receptor;
  errores: ErroresDelReceptor;
  alCambiar: (cambios: Partial<Receptor>) => void;
  /** Keeps the field's text input, to put the cursor where something is wrong. */
  entrada: (campo: keyof Receptor) => (input: TextInput | null) => void;
}

/** Who the receptor is and where to find them: the fields that all types share. */
export function DatosDelReceptor({ borrador, receptor, errores, alCambiar, entrada }: Props) {
  const tipo = borrador.document_type;
  const { deQuien, anonimo, extranjero, leRetienen, campos } = RECEPTOR[tipo];
  const { identidades } = tiposDte[tipo];
  const identidad = exigenciaDeIdentidad(borrador);
  // The label of the number field reads TIPOS_DOCUMENTO at this code without a guard, so it has to
  // be one of the catalogue's. `receptorDe` puts the first admitted kind in place of one that the
  // document type doesn't take.
  const tipoDeDocumento = receptor.client_tipo_documento;
  // A type without anonymous receptors shows the NRC beside a NIT only. Since `conTipoDeDocumento`
  // empties the NRC for any other kind, no value stays behind in the hidden field.
  const conNrc = anonimo || tipoDeDocumento === TIPO_DOC_NIT;

  // Code and name are two fields of the receptor but one choice, so they change together and can't
  // come to describe different activities.
  const actividad = useSelectorDeActividad(
    { codigo: receptor.client_cod_actividad, nombre: receptor.client_desc_actividad },
    ({ codigo, nombre }) =>
      alCambiar({ client_cod_actividad: codigo, client_desc_actividad: nombre }),
  );
  // One selector for each level, in the order of LUGARES; the loop below pairs them by index.
  const lugar = selectoresDeLugar({
    departamento: receptor.client_departamento,
    municipio: receptor.client_municipio,
    distrito: receptor.client_distrito,
  });

  return (
    <>
      {identidades.length > 1 && (
        <Select
          label={`Tipo de identificación ${deQuien}${identidad.enTipo}`}
          placeholder="Tipo de documento"
          searchable={false}
          value={tipoDeDocumento}
          options={identidades.map((codigo) => TIPOS_DOCUMENTO[codigo])}
          onChange={(elegido) => {
            const cambios = conTipoDeDocumento(elegido);
            alCambiar(cambios);
            // The draft gets the same change as the step's own state. Both numbers are emptied in
            // it, so the draft doesn't keep a number that belonged to the former kind of document.
            useInvoiceStore.getState().updateClient(cambios);
          }}
        />
      )}
      <DocumentoIdentidadInput
        ref={entrada('client_nit')}
        tipo={tipoDeDocumento}
        label={`${TIPOS_DOCUMENTO[tipoDeDocumento as keyof typeof TIPOS_DOCUMENTO].label} ${deQuien}${identidad.enNumero}`}
        value={numeroDe(receptor)}
        vacioPermitido={!identidad.exigida}
        error={errores.client_nit ?? errores.client_dui}
        hint={identidad.pista}
        onChangeValue={(numero) =>
          alCambiar({
            ...conNumero(receptor, numero),
            // A saved client brought it; where it is not shown nobody could correct it.
            ...(!campos.nrc && { client_nrc: '' }),
          })
        }
      />
      {esGrande(receptor) && (
        <Aviso icono="banco" titulo="Gran Contribuyente detectado" style={{ marginBottom: 12 }}>
          {leRetienen
            ? 'Se aplicará la retención del 1%.'
            : 'Está en la lista de grandes contribuyentes de Hacienda.'}
        </Aviso>
      )}
      {campos.nrc && conNrc && (
        <Input
          ref={entrada('client_nrc')}
          label={campos.nrc.etiqueta}
          placeholder="Ej: 12345-6"
          keyboardType="number-pad"
          value={receptor.client_nrc}
          error={errores.client_nrc}
          onChange={(client_nrc) => alCambiar({ client_nrc })}
        />
      )}
      <Select
        label={campos.actividad.etiqueta}
        placeholder="Buscar actividad..."
        value={actividad.valor}
        options={actividad.opciones}
        onChange={actividad.alElegir}
        error={errores.client_cod_actividad ?? errores.client_desc_actividad}
      />
      <Input
        ref={entrada('client_phone')}
        label={campos.telefono.etiqueta}
        placeholder={extranjero ? 'Ej: +1 305 555 0199' : 'Ej: 7890-1234'}
        type="phone"
        value={receptor.client_phone}
        error={errores.client_phone}
        onChange={(texto) => alCambiar({ client_phone: telefonoPara(tipo, texto) })}
      />
      <Input
        ref={entrada('client_email')}
        label={campos.correo.etiqueta}
        placeholder="cliente@correo.com"
        type="email"
        autoCapitalize="none"
        autoCorrect={false}
        value={receptor.client_email}
        error={errores.client_email}
        onChange={(texto) => alCambiar({ client_email: texto.trim() })}
      />
      {LUGARES.map((nivel, i) => {
        // Undefined where the document type has no such field; that level then draws nothing,
        // while the index still fits the others.
        const campo = campos[nivel];
        const { valor, opciones, elegir } = lugar[i]!;
        return (
          campo && (
            <Select
              key={nivel}
              label={campo.etiqueta}
              placeholder={
                opciones.length > 0 ? `Selecciona ${nivel}` : `Primero selecciona ${LUGARES[i - 1]}`
              }
              value={valor}
              options={opciones}
              onChange={(elegido) => {
                // `elegir` answers with all three levels, not just the chosen one. Writing them in
                // a single change keeps a new department from standing beside the municipality of
                // the old one.
                const { departamento, municipio, distrito } = elegir(elegido);
                alCambiar({
                  client_departamento: departamento,
                  client_municipio: municipio,
                  client_distrito: distrito,
                });
              }}
            />
          )
        );
      })}
      <Input
        ref={entrada('client_direccion')}
        label={campos.direccion.etiqueta}
        placeholder={
          extranjero ? '80 Pine St, Suite 4, Miami, FL 33131' : 'Calle, número, colonia...'
        }
        value={receptor.client_direccion}
        error={errores.client_direccion}
        onChange={(client_direccion) => alCambiar({ client_direccion })}
      />
    </>
  );
}

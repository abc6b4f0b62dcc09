/*
 * Draws the selectors and amounts that belong to particular document types, going by which fields
 * the type's row in `RECEPTOR` has. Values come down in the draft and changes go straight to the
 * invoice store, so there is no saving step; the caller has to pass the updated draft for a choice
 * to show. Only the two amounts keep state of their own, for the text being typed.
 */
import { useState } from 'react';
import { BIEN_TITULO_OPTIONS } from '@/lib/fiscal/catalogos/bienes';
import { TIPO_ESTABLECIMIENTO_OPCIONES } from '@/lib/fiscal/catalogos/establecimientos';
import { getIncotermByName, getIncotermOptions } from '@/lib/fiscal/catalogos/incoterms';
import {
  getCountryByCode,
  getCountryByName,
  getCountryOptions,
} from '@/lib/fiscal/catalogos/paises';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { InputMonto } from '@/screens/comunes/InputMonto';
import type { Borrador } from '@/stores/factura/borrador';
import { useInvoiceStore } from '@/stores/factura/useInvoiceStore';
import { Ayuda, Columna, Dos } from '@/ui';
import { Select } from '@/ui/older/Select';
import { RECEPTOR } from '../porTipo';

type Opciones = readonly { label: string; value: string }[];

/**
 * The selectors work with text while the draft holds numbers, so these values pass through
 * `String` on the way in and `Number` on the way out.
 */
const DOMICILIOS: Opciones = [
  { label: 'Domiciliado en El Salvador', value: '1' },
  { label: 'No domiciliado', value: '2' },
];
/**
 * The order is that of the screen, not of the values: 'Persona Jurídica' comes first with '2'.
 */
const PERSONAS: Opciones = [
  { label: 'Persona Jurídica', value: '2' },
  { label: 'Persona Natural', value: '1' },
];
/**
 * Kept as a number, to be compared with the draft; the option below derives its text from it, so
 * the two can't part.
 */
const SERVICIOS = 2;
const EXPORTACIONES: Opciones = [
  { label: 'Bienes (productos)', value: '1' },
  { label: 'Servicios', value: String(SERVICIOS) },
];
/**
 * Built once when the module loads, so each render hands the selectors the same lists.
 */
const PAISES = getCountryOptions();
const INCOTERMS = getIncotermOptions();

/** What only some types ask for. It goes into the draft at once, and counts in its totals. */
export function DatosDelDocumento({ borrador }: { borrador: Borrador }) {
  const { campos } = RECEPTOR[borrador.document_type];
  const { updateDraftDetails } = useInvoiceStore.getState();
  // Anything but 2 counts as goods, so INCOTERMS, freight and insurance stay on show until
  // services are chosen.
  const viajan = borrador.tipo_item_expor !== SERVICIOS;
  return (
    <>
      {campos.domicilio && (
        <Select
          label={campos.domicilio.etiqueta}
          searchable={false}
          value={String(borrador.client_cod_domiciliado)}
          options={DOMICILIOS}
          onChange={(elegido) => updateDraftDetails({ client_cod_domiciliado: Number(elegido) })}
        />
      )}
      {campos.persona && (
        <Select
          label={campos.persona.etiqueta}
          placeholder="Seleccionar tipo..."
          searchable={false}
          value={String(borrador.client_tipo_persona)}
          options={PERSONAS}
          onChange={(elegido) => updateDraftDetails({ client_tipo_persona: Number(elegido) })}
        />
      )}
      {campos.pais && (
        <Select
          label={campos.pais.etiqueta}
          placeholder="Buscar país..."
          value={getCountryByCode(borrador.client_cod_pais)?.name}
          options={PAISES}
          onChange={(nombre) => {
            // The selector gives a name, but the draft keeps name and code. Both are written in
            // one call, and a name that isn't found empties both, so that no old code stays beside
            // a new name.
            const pais = getCountryByName(nombre);
            updateDraftDetails({
              client_nombre_pais: pais?.name ?? '',
              client_cod_pais: pais?.iso ?? '',
            });
          }}
        />
      )}
      {campos.exportacion && borrador.client_cod_pais === 'SV' && (
        <Ayuda style={{ marginTop: -6, marginBottom: 12 }}>
          Una zona franca se declara como El Salvador.
        </Ayuda>
      )}
      {campos.exportacion && (
        <Select
          label={campos.exportacion.etiqueta}
          placeholder="Seleccionar tipo..."
          searchable={false}
          value={String(borrador.tipo_item_expor)}
          options={EXPORTACIONES}
          onChange={(elegido) =>
            updateDraftDetails({
              tipo_item_expor: Number(elegido),
              ...(Number(elegido) === SERVICIOS && { cod_incoterms: '', desc_incoterms: '' }),
            })
          }
        />
      )}
      {campos.exportacion && viajan && (
        <>
          <Select
            label="INCOTERMS (opcional)"
            placeholder="Seleccionar INCOTERM..."
            searchable={false}
            value={borrador.desc_incoterms}
            options={INCOTERMS}
            onChange={(nombre) =>
              updateDraftDetails({
                desc_incoterms: nombre,
                cod_incoterms: getIncotermByName(nombre)?.code ?? '',
              })
            }
          />
          <Dos>
            <Columna>
              <Gasto etiqueta="Flete ($)" campo="flete" borrador={borrador} />
            </Columna>
            <Columna>
              <Gasto etiqueta="Seguro ($)" campo="seguro" borrador={borrador} />
            </Columna>
          </Dos>
        </>
      )}
      {campos.establecimiento && (
        <Select
          label={campos.establecimiento.etiqueta}
          placeholder="¿Qué tipo de establecimiento recibe?"
          searchable={false}
          value={borrador.client_tipo_establecimiento}
          options={TIPO_ESTABLECIMIENTO_OPCIONES}
          onChange={(client_tipo_establecimiento) =>
            updateDraftDetails({ client_tipo_establecimiento })
          }
        />
      )}
      {campos.titulo && (
        <Select
          label={campos.titulo.etiqueta}
          placeholder="¿A qué título se remiten los bienes?"
          searchable={false}
          value={borrador.bien_titulo}
          options={BIEN_TITULO_OPTIONS}
          onChange={(bien_titulo) => updateDraftDetails({ bien_titulo })}
        />
      )}
    </>
  );
}

interface PropsDeGasto {
  etiqueta: string;
  campo: 'flete' | 'seguro';
  borrador: Borrador;
}

/**
 * An amount that is typed as text and kept in the draft as a number. The text has its own state
 * because formatting the number anew at each key would rewrite what is being typed: '5' would turn
 * into '5.00' at once.
 */
function Gasto({ etiqueta, campo, borrador }: PropsDeGasto) {
  // Taken from the draft only when the field mounts: 12.5 starts as '12.50', and 0 as an empty
  // field rather than '0.00'. Later changes to the draft from elsewhere don't reach the text while
  // it stays mounted.
  const [texto, setTexto] = useState(borrador[campo] > 0 ? borrador[campo].toFixed(2) : '');
  return (
    <InputMonto
      label={etiqueta}
      value={texto}
      onChange={(nuevo) => {
        setTexto(nuevo);
        // Text that `leerMonto` finds no amount in counts as 0, so emptying the field takes the
        // expense out of the draft. `campo` is the key that is written, which lets one component
        // serve both freight and insurance.
        useInvoiceStore.getState().updateDraftDetails({ [campo]: leerMonto(nuevo) ?? 0 });
      }}
    />
  );
}

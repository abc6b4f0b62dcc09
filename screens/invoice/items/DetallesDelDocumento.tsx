/*
 * Edits the parts of a draft that belong to the whole document: payment, withholdings, third party
 * and notes. It has no state of its own: each control shows a value of the draft and writes its
 * change through updateDraftDetails, which brings the new draft back as a prop. Three things
 * decide what shows: what the document type allows in ITEMS, the company's pdf_config, and whether
 * the payment is already fixed.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { CONDICIONES_DE_PAGO } from '@/lib/fiscal/catalogos/condicionesDePago';
import { TIPO_DOC_NIT } from '@/lib/fiscal/catalogos/documentosDeIdentidad';
import { etiquetaDe } from '@/lib/fiscal/catalogos/formasDePago';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { sinGuiones } from '@/lib/utils/texto/sinGuiones';
import { DocumentoIdentidadInput } from '@/screens/comunes/DocumentoIdentidadInput';
import type { Borrador } from '@/stores/factura/borrador';
import { comoSePago, formaDePagoFija } from '@/stores/factura/loPagado';
import { useInvoiceStore } from '@/stores/factura/useInvoiceStore';
import { useProfileStore } from '@/stores/useProfileStore';
import {
  Aviso,
  Ayuda,
  Campo,
  Carta,
  Chip,
  Chips,
  FilaRadio,
  H2,
  Interruptor,
  Segmento,
} from '@/ui';
import { letra } from '@/ui/tokens';
import { errorDeLargo, LARGOS } from '@/validation/reglasDeEntrada';
import type { faltasDelTercero } from '@/validation/validateDraft';
import { ITEMS } from '../porTipo';

/**
 * Object keys are strings, while the draft's payment_condition is compared as a number, hence the
 * conversion.
 */
const CONDICIONES = Object.entries(CONDICIONES_DE_PAGO).map(([codigo, etiqueta]) => ({
  valor: Number(codigo),
  etiqueta,
}));
/**
 * The codes offered as chips, in this order. A draft with a method outside this list shows no chip
 * as active. Touching the active chip changes nothing, so its reference and split payments stay.
 */
const METODOS = ['01', '02', '11', '05', '99'];

/**
 * The first entry is also the fallback, and its 0.1 is the rate that switching the withholding on
 * writes to the draft. Change one and the other must follow, or the row marked would not be the
 * rate in force.
 */
const TASAS = [
  {
    tasa: 0.1,
    titulo: '10%',
    nombre: 'Local / Informal',
    nota: 'Pago a persona local sin NRC (sujeto excluido)',
  },
  {
    tasa: 0.2,
    titulo: '20%',
    nombre: 'Extranjero',
    nota: 'Pago a extranjero no domiciliado en El Salvador',
  },
  { tasa: 0.05, titulo: '5%', nombre: 'Transporte', nota: 'Servicios de transporte de carga' },
];

interface Props {
  borrador: Borrador;
  /** What the principal's fields lack, once the step was to go on. */
  alTercero?: ReturnType<typeof faltasDelTercero>;
}

/** How it is paid, what is withheld, on whose account: each choice is in the draft at once. */
export function DetallesDelDocumento({ borrador, alTercero = {} }: Props) {
  // The settings and the company's own NIT both come from here. Without a company the optional
  // fields show and the check for an own NIT finds no match.
  const company = useProfileStore((s) => s.company);
  const cambiar = useInvoiceStore((s) => s.updateDraftDetails);
  // What the type allows hides a control but does not clear its value in the draft.
  const { retieneIva, retieneRenta, porTerceros, donacion } = ITEMS[borrador.document_type];
  // Only an explicit false hides a field. A missing company, config or key leaves it shown.
  const seMuestra = (clave: string) => company?.pdf_config?.[clave] !== false;
  const { venta_tercero: tercero, enable_retencion_renta, renta_rate } = borrador;
  // Rates are matched exactly, which works because the ones written here are the same literals. A
  // rate of 0, or one not in the table, marks the 10% row without writing it to the draft.
  const elegida = TASAS.find(({ tasa }) => tasa === renta_rate) ?? TASAS[0]!;
  // A fixed payment takes away both the condition and the method. The notice with the amount needs
  // borrador.pagado as well, and its wording depends on rehace: the collected sum is then a
  // minimum, otherwise the exact total.
  const fija = formaDePagoFija(borrador);
  // An empty NIT is ruled out first, or it could match a company that has none. Both sides go
  // through sinGuiones, so hyphens in one of them don't hide a match. This only shows a warning,
  // which gives way to the field's own error, and stops nothing here.
  const esElPropio = !!tercero?.nit && sinGuiones(tercero.nit) === sinGuiones(company?.nit);

  return (
    <Carta style={e.carta}>
      <H2>Detalles del documento</H2>
      {fija && borrador.pagado && (
        <Aviso icono="candado" titulo={`Cobrado con ${comoSePago(borrador.pagado)}`}>
          {`El documento ${borrador.rehace ? 'no puede sumar menos que' : 'tiene que sumar'} lo que se cobró: ${formatCurrency(borrador.pagado.total)}.`}
        </Aviso>
      )}
      {!fija && seMuestra('showCondicionOperacion') && (
        <Renglon etiqueta="Condición">
          <Segmento
            etiqueta="Condición"
            opciones={CONDICIONES}
            valor={borrador.payment_condition}
            alCambiar={(payment_condition) => cambiar({ payment_condition })}
          />
        </Renglon>
      )}
      {!fija && seMuestra('showMetodoPago') && (
        <Renglon etiqueta="Método de Pago">
          <Chips libre etiqueta="Método de Pago">
            {METODOS.map((codigo) => (
              <Chip
                key={codigo}
                activo={borrador.payment_method === codigo}
                // The reference and the parts told how it was paid before.
                onPress={() =>
                  codigo !== borrador.payment_method &&
                  cambiar({
                    payment_method: codigo,
                    payment_reference: null,
                    pagos_divididos: null,
                  })
                }
              >
                {etiquetaDe(codigo)}
              </Chip>
            ))}
          </Chips>
        </Renglon>
      )}
      {retieneIva && (
        <Opcional
          titulo="IVA Retenido 1%"
          detalle="Para clientes Grandes Contribuyentes"
          valor={borrador.enable_iva_retenido}
          alCambiar={(enable_iva_retenido) => cambiar({ enable_iva_retenido })}
        />
      )}
      {porTerceros && (
        <Opcional
          titulo="Venta a cuenta de terceros"
          detalle="Aplica si actúas como intermediario de un mandante."
          valor={!!tercero}
          alCambiar={(si) => cambiar({ venta_tercero: si ? { nit: '', nombre: '' } : null })}
        />
      )}
      {tercero && (
        <View>
          <DocumentoIdentidadInput
            tipo={TIPO_DOC_NIT}
            label="NIT DEL TERCERO"
            error={alTercero.nit}
            value={tercero.nit}
            onChangeValue={(nit) => cambiar({ venta_tercero: { ...tercero, nit } })}
          />
          {esElPropio && !alTercero.nit && (
            <Ayuda tono="aviso" style={e.propio}>
              Este es el NIT de tu propia empresa. Una venta a cuenta de terceros es por cuenta de
              OTRO contribuyente — Hacienda rechaza este documento.
            </Ayuda>
          )}
          <Campo
            etiqueta="NOMBRE DEL TERCERO"
            placeholder="Razón Social del Mandante"
            error={alTercero.nombre}
            value={tercero.nombre}
            onChangeText={(nombre) => cambiar({ venta_tercero: { ...tercero, nombre } })}
          />
        </View>
      )}
      {retieneRenta && (
        <Opcional
          titulo="Retención de Renta"
          detalle="Aplica para compras de servicios a sujetos excluidos"
          valor={enable_retencion_renta}
          alCambiar={(si) => cambiar({ enable_retencion_renta: si, renta_rate: si ? 0.1 : 0 })}
        />
      )}
      {retieneRenta && enable_retencion_renta && (
        <Renglon etiqueta="TASA DE RETENCIÓN">
          <View accessibilityRole="radiogroup" accessibilityLabel="TASA DE RETENCIÓN">
            {TASAS.map(({ tasa, titulo, nombre }) => (
              <FilaRadio
                key={tasa}
                titulo={titulo}
                detalle={nombre}
                activa={tasa === elegida.tasa}
                onPress={() => cambiar({ renta_rate: tasa })}
              />
            ))}
          </View>
          <Ayuda>{elegida.nota}</Ayuda>
        </Renglon>
      )}
      {/* The document of a donation has no place for them. */}
      {!donacion && seMuestra('showObservaciones') && (
        <Campo
          etiqueta="Observaciones (opcional)"
          placeholder="Notas que aparecerán en el PDF..."
          multiline
          numberOfLines={2}
          value={borrador.observaciones ?? ''}
          error={errorDeLargo(borrador.observaciones, LARGOS.observaciones)}
          onChangeText={(texto) => cambiar({ observaciones: texto || null })}
        />
      )}
    </Carta>
  );
}

/**
 * A heading over controls that have no visible label of their own.
 */
function Renglon({ etiqueta, children }: { etiqueta: string; children: ReactNode }) {
  return (
    <View style={e.renglon}>
      <Text style={letra.etiqueta}>{etiqueta}</Text>
      {children}
    </View>
  );
}

/**
 * The parent owns the value. What a switch writes can be more than a boolean: the one for third
 * parties stores an object with two empty strings or null, and that object is what makes its
 * fields appear. Switching it off drops both texts.
 */
interface PropsDeOpcional {
  titulo: string;
  detalle: string;
  valor: boolean;
  alCambiar: (valor: boolean) => void;
}

/**
 * The title is also passed to the switch as its label, since the text beside it is a separate
 * element.
 */
function Opcional({ titulo, detalle, valor, alCambiar }: PropsDeOpcional) {
  return (
    <View style={e.opcional}>
      <View style={e.textos}>
        <Text style={letra.filaTitulo}>{titulo}</Text>
        <Text style={letra.filaDetalle}>{detalle}</Text>
      </View>
      <Interruptor etiqueta={titulo} valor={valor} alCambiar={alCambiar} />
    </View>
  );
}

/**
 * The text takes the width that is left, so a long detail wraps instead of pushing the switch out.
 */
const e = StyleSheet.create({
  carta: { gap: 18 },
  renglon: { gap: 8 },
  opcional: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  textos: { flex: 1, gap: 2 },
  propio: { marginTop: -4, marginBottom: 12 },
});

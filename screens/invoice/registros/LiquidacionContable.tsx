/*
 * Turns the texts of a form into the figures of the liquidation and keeps the draft in step with
 * them. `textos` holds what is written, and `registroDeLiquidacion` derives the record from it,
 * both for the summary card and for the draft, so the two agree. Edits go through `cambiar`, which
 * sets the texts and writes the store together. `MarcoDeItems` receives `alRevisar` as the last
 * check, which either stops the step with an alert or lets it go on.
 */
import type { ReactNode } from 'react';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { showAlert } from '@/lib/device/showAlert';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { leerFecha } from '@/lib/utils/fechas/fechaEscrita';
import { soloDigitos } from '@/lib/utils/texto/soloDigitos';
import { useInvoiceStore } from '@/stores/factura/useInvoiceStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { Campo, Campos, Carta, Columna, Disco, Dos, H2, Raya, Renglon } from '@/ui';
import { CampoMonto } from '@/ui/controles/CampoMonto';
import { app, letra, TINTE } from '@/ui/tokens';
import { errorDeLargo, LARGOS } from '@/validation/reglasDeEntrada';
import { filtrarPorcentaje } from '../items/formulario';
import { MarcoDeItems } from '../items/MarcoDeItems';
import { CampoFecha } from './camposDelDocumento';
import { faltaEnLaLiquidacion, terminaAntes } from './faltaEnLaLiquidacion';
import {
  registroDeLiquidacion,
  type TextosDeLiquidacion,
  textosDeLiquidacion,
} from './liquidacionEscrita';
import type { PropsDelRegistro } from './PropsDelRegistro';

/** The figures of a Documento Contable de Liquidación. */
export function LiquidacionContable({ borrador }: PropsDelRegistro) {
  // Taken from the store without subscribing; the draft itself arrives as a prop.
  const { updateDraftDetails } = useInvoiceStore.getState();
  // The draft and the company fill the texts once, when the form mounts. Later changes of the
  // draft do not come back into the fields, so a half-written amount such as "12." is not replaced
  // by its parsed value while it is being typed.
  const [textos, setTextos] = useState(() =>
    textosDeLiquidacion(borrador, useProfileStore.getState().company),
  );
  // Derived from the texts and not read from `borrador`, so the summary shows the figures of the
  // same render as the fields.
  const registro = registroDeLiquidacion(textos);
  const { dcl_summary: suma, extension_entrega: entrega } = registro;

  /** The draft follows every key: its total shows on the step's button. */
  const cambiar = (cambios: Partial<TextosDeLiquidacion>) => {
    // Built before setting the state because the store needs the new texts too, and `textos` keeps
    // the old ones until the next render. Fields that change together belong in one call, since a
    // second call in the same render starts again from the old texts.
    const nuevos = { ...textos, ...cambios };
    setTextos(nuevos);
    updateDraftDetails(registroDeLiquidacion(nuevos));
  };
  // Ties a field to its text under the same key. Fields that filter what is typed, such as the
  // count, the percentage and the identity document, call `cambiar` themselves with the filtered
  // text.
  const campo = (cual: keyof TextosDeLiquidacion) => ({
    value: textos[cual],
    onChangeText: (texto: string) => cambiar({ [cual]: texto }),
  });

  // Used twice: as the error under the field while writing, and as the reason to stop in
  // `alRevisar`.
  const sobra = errorDeLargo(textos.observaciones, LARGOS.deLiquidacion);
  // Answers true when the step may go on. The length of the notes is checked first, and one alert
  // is shown at a time.
  const alRevisar = () => {
    if (sobra) {
      showAlert('Las observaciones son muy largas', sobra, [{ text: 'Entendido' }]);
      return false;
    }
    // The dates are read again from the texts, and one that cannot be read becomes an empty
    // string, as does a missing description, so the check receives strings for them. These keys
    // come after the spread and win over the same names in `suma`.
    const falta = faltaEnLaLiquidacion({
      ...suma,
      fechaInicio: leerFecha(textos.inicio) ?? '',
      fechaFin: leerFecha(textos.fin) ?? '',
      nombEntrega: entrega.nombEntrega,
      docuEntrega: entrega.docuEntrega,
      descripSinPercepcion: suma.descripSinPercepcion ?? '',
    });
    // The record is written here as well because a form left just as it opened has not gone
    // through `cambiar`, and its starting values would otherwise not reach the draft.
    if (falta) showAlert(falta.titulo, falta.mensaje);
    else updateDraftDetails(registro);
    return !falta;
  };

  // `listo` is always on, so what is missing is told by `alRevisar` and not by a blocked step. The
  // description field shows only while the amount not subject is above zero; hiding it leaves its
  // text in `textos`. The identity document keeps digits and dashes: "AB1234-5" becomes "1234-5".
  return (
    <MarcoDeItems borrador={borrador} listo alRevisar={alRevisar}>
      <Carta>
        <View style={e.cabeza}>
          <Disco icono="documento" color="azul" />
          <H2>Liquidación Contable</H2>
        </View>
        <Seccion titulo="1. Período y Volumen">
          <Dos>
            <Columna>
              <CampoFecha etiqueta="Fecha Inicio" {...campo('inicio')} />
            </Columna>
            <Columna>
              <CampoFecha
                etiqueta="Fecha Fin"
                error={terminaAntes(leerFecha(textos.inicio), leerFecha(textos.fin))}
                {...campo('fin')}
              />
            </Columna>
          </Dos>
          <Campo
            etiqueta="Cantidad de Docs (Opcional)"
            placeholder="Ej. 1"
            keyboardType="number-pad"
            value={textos.cantidad}
            onChangeText={(texto) => cambiar({ cantidad: soloDigitos(texto) })}
          />
        </Seccion>
        <Seccion titulo="2. Finanzas de Operaciones">
          <CampoMonto
            etiqueta="Valor de Operaciones ($)"
            placeholder="0.00"
            {...campo('operaciones')}
          />
          <CampoMonto
            etiqueta="Valores No Sujetos a Percepción ($)"
            placeholder="0.00"
            {...campo('sinPercepcion')}
          />
          {(leerMonto(textos.sinPercepcion) ?? 0) > 0 && (
            <Campo
              etiqueta="Descripción (Valores no sujetos)"
              placeholder="Breve descripción..."
              maxLength={100}
              {...campo('descripcion')}
            />
          )}
        </Seccion>
        <Seccion titulo="3. Comisión (Intermediario)">
          <Dos>
            <Columna>
              <CampoMonto etiqueta="Comisión ($)" placeholder="0.00" {...campo('comision')} />
            </Columna>
            <Columna>
              <Campo
                etiqueta="% Comisión (Opcional)"
                placeholder="10%"
                keyboardType="decimal-pad"
                value={textos.porcentaje}
                onChangeText={(texto) =>
                  cambiar({ porcentaje: filtrarPorcentaje(texto, textos.porcentaje) })
                }
              />
            </Columna>
          </Dos>
        </Seccion>
        <Seccion titulo="4. Firma de Entrega">
          <Campo
            etiqueta="Nombre de Quien Entrega"
            placeholder="Nombre completo"
            maxLength={100}
            {...campo('quienEntrega')}
          />
          <Campo
            etiqueta="Doc. Identidad (DUI / NIT)"
            placeholder="00000000-0 o 0000-000000-000-0"
            keyboardType="number-pad"
            maxLength={17}
            value={textos.suDocumento}
            onChangeText={(texto) => cambiar({ suDocumento: texto.replace(/[^0-9-]/g, '') })}
          />
          <Campo
            etiqueta="Observaciones (Opcional)"
            placeholder="Notas adicionales de la liquidación..."
            multiline
            error={sobra}
            {...campo('observaciones')}
          />
        </Seccion>
      </Carta>
      <Resumen {...suma} />
    </MarcoDeItems>
  );
}

/**
 * The line goes above the title, so it also parts the first section from the heading of the card.
 * The header role lets a screen reader move from section to section.
 */
function Seccion({ titulo, children }: { titulo: string; children: ReactNode }) {
  return (
    <>
      <Raya style={e.raya} />
      <Text accessibilityRole="header" style={[letra.filaTitulo, e.titulo]}>
        {titulo}
      </Text>
      <Campos>{children}</Campos>
    </>
  );
}

/**
 * Taken from what the function returns, so a figure added there is known here without a second
 * declaration.
 */
type Suma = ReturnType<typeof registroDeLiquidacion>['dcl_summary'];

/**
 * Does no sums: the figures come worked out from `registroDeLiquidacion`. `menos` puts a dash
 * before the formatted text, so the deductions arrive as positive amounts and a zero carries the
 * dash too. The "2%" is fixed text and has to change along with the rate used for `ivaPercibido`.
 */
function Resumen({ subTotal, iva, comision, ivaComision, ivaPercibido, liquidoApagar }: Suma) {
  const menos = (monto: number) => `-${formatCurrency(monto)}`;
  return (
    <Carta style={e.resumen}>
      <H2 style={e.titulo}>Resumen de Cálculos</H2>
      <Renglon concepto="SubTotal Operaciones" monto={formatCurrency(subTotal)} />
      <Renglon concepto="IVA Operaciones" monto={formatCurrency(iva)} />
      <Renglon concepto="Comisión del Intermediario" monto={menos(comision)} />
      <Renglon concepto="IVA de Comisión" monto={menos(ivaComision)} />
      <Renglon concepto="IVA Percibido (2%)" monto={menos(ivaPercibido)} />
      <Raya fuerte style={e.raya} />
      <Renglon
        total
        concepto="Líquido a Pagar"
        monto={<Text style={e.liquido}>{formatCurrency(liquidoApagar)}</Text>}
      />
    </Carta>
  );
}

const e = StyleSheet.create({
  cabeza: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  raya: { marginVertical: 16 },
  titulo: { marginBottom: 10 },
  resumen: { marginTop: 12, backgroundColor: TINTE.azul.fondo },
  liquido: { ...letra.cifraM, color: app.azul },
});

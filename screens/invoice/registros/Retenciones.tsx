/*
 * Keeps the retentions of the draft and the form that adds to them. The form's texts live in
 * `escrita`, edits pass through `cambiarRetencion`, and `retencionDe` makes an item of them when
 * they are complete. Adding and removing both go through `guardar`, which replaces the whole list
 * in the store. The totals card sums nothing itself: it reads `subtotal` and `total` from the
 * draft.
 */
import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { pulsoDe } from '@/lib/device/haptica';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { useInvoiceStore } from '@/stores/factura/useInvoiceStore';
import {
  Ayuda,
  Boton,
  Campo,
  Campos,
  Carta,
  Columna,
  Dos,
  Fuerte,
  Grupo,
  Renglon,
  Sec,
} from '@/ui';
import { CampoMonto } from '@/ui/controles/CampoMonto';
import { Select } from '@/ui/older/Select';
import { TINTE } from '@/ui/tokens';
import { errorDeLargo, LARGOS } from '@/validation/reglasDeEntrada';
import { BotonQueDice } from '../BotonQueDice';
import { MarcoDeItems } from '../items/MarcoDeItems';
import { CabezaDelFormulario } from './CabezaDelFormulario';
import { CampoCodigo, CampoFecha } from './camposDelDocumento';
import { CODIGOS_DE_RETENCION, codigoDeRetencion } from './codigosDeRetencion';
import { FilaDeRegistro } from './FilaDeRegistro';
import { Pista } from './Pista';
import type { PropsDelRegistro } from './PropsDelRegistro';
import {
  cambiarRetencion,
  faltaEnLaRetencion,
  otraRetencion,
  RETENCION_VACIA,
  type RetencionEscrita,
  retencionDe,
  retenidoEsperado,
} from './retencionEscrita';

/**
 * The values are the stored codes; the rows below turn "01" into "FC" and the other into "CCF".
 */
const TIPOS = [
  { value: '03', label: 'CCF (03)' },
  { value: '01', label: 'Factura (01)' },
];
const SOLO_IVA = 'Este comprobante es sólo de IVA: el impuesto sobre la renta no se declara aquí.';
/**
 * Brought to the shape that `Select` takes once, when the module loads, as the table does not
 * change between renders.
 */
const CODIGOS = CODIGOS_DE_RETENCION.map(({ codigo, label }) => ({ value: codigo, label }));

/** The withheld-on documents of a Comprobante de Retención. */
export function Retenciones({ borrador }: PropsDelRegistro) {
  const { retention_items: retenciones, subtotal, total } = borrador;
  const [escrita, setEscrita] = useState(RETENCION_VACIA);
  const [pedido, setPedido] = useState(false);
  // With an empty list the form is open whatever `pedido` says, and it opens again by itself when
  // the last retention is taken out. After the first one is added, `pedido` is false and the
  // length is 1, so the form gives way to the button.
  const abierto = pedido || retenciones.length === 0;
  // Takes the complete new list, not a change to it: what is left out of the array is gone from
  // the draft.
  const guardar = (retention_items: typeof retenciones) =>
    useInvoiceStore.getState().updateDraftDetails({ retention_items });

  const agregar = () => {
    // Gives nothing while the texts are not enough for an item, and then neither the list nor the
    // form is touched.
    const nueva = retencionDe(escrita);
    if (!nueva) return;
    // A new array and not a `push`, since the old one belongs to the store's state and those who
    // compare references would not see the change.
    guardar([...retenciones, nueva]);
    // The next form is made from the one just saved, so what carries over is decided in
    // `otraRetencion`. It goes by the texts of this render, the same ones the item was made from.
    setEscrita(otraRetencion(escrita));
    setPedido(false);
    pulsoDe('exito');
  };

  // Rows are told apart by position, for the key as for the removal, so two equal retentions
  // remain separate: taking out position 1 of three leaves those at 0 and 2. The row holds no
  // state that could pass to its neighbour when positions shift. "Cancelar" is offered only when
  // there is a list to go back to.
  return (
    <MarcoDeItems
      borrador={borrador}
      listo={retenciones.length > 0}
      boton={
        abierto && (
          <BotonQueDice falta={faltaEnLaRetencion(escrita)} onPress={agregar}>
            Agregar retención
          </BotonQueDice>
        )
      }
    >
      {retenciones.length > 0 && (
        <>
          <Sec chica titulo={`Retenciones registradas (${retenciones.length})`} style={e.primera} />
          <Grupo sangria={16}>
            {retenciones.map((retencion, i) => (
              <FilaDeRegistro
                key={i}
                titulo={`${retencion.tipoDte === '01' ? 'FC' : 'CCF'} — ${codigoDeRetencion(retencion.codigoRetencionMH).corto}`}
                codigo={retencion.numDocumento ?? ''}
                montos={`Monto: ${formatCurrency(retencion.montoSujetoGrav)} → Retenido: ${formatCurrency(retencion.ivaRetenido)}`}
                alQuitar={() => guardar(retenciones.filter((_, otra) => otra !== i))}
              />
            ))}
          </Grupo>
          <Carta style={e.totales}>
            <Renglon concepto="Total Sujeto a Retención:" monto={formatCurrency(subtotal)} />
            <Renglon
              concepto="Total IVA Retenido:"
              monto={`-${formatCurrency(total)}`}
              color={TINTE.violeta.texto}
            />
          </Carta>
        </>
      )}
      {abierto ? (
        <Formulario
          escrita={escrita}
          cambiar={(cambios) => setEscrita((antes) => cambiarRetencion(antes, cambios))}
          alCancelar={retenciones.length > 0 ? () => setPedido(false) : undefined}
        />
      ) : (
        <Boton variante="contorno" punteado icono="mas" onPress={() => setPedido(true)}>
          Agregar otra retención
        </Boton>
      )}
    </MarcoDeItems>
  );
}

interface PropsDelFormulario {
  escrita: RetencionEscrita;
  /**
   * More than a merge: the parent hands the change and the previous texts to `cambiarRetencion`,
   * the place for fields that depend on one another.
   */
  cambiar: (cambios: Partial<RetencionEscrita>) => void;
  alCancelar?: () => void;
}

function Formulario({ escrita, cambiar, alCancelar }: PropsDelFormulario) {
  // A `tasa` above zero means the code has a fixed rate, and the labels and the hint say that the
  // amount is worked out; zero asks for it by hand. `Math.round` clears the residue of the
  // product: 0.07 * 100 gives 7.000000000000001 and is shown as 7%.
  const { tasa, ayuda } = codigoDeRetencion(escrita.codigo);
  // Null means there is nothing to warn about. The test is against null and not for truth, so an
  // expected amount of 0 is shown too. The warning leaves the written amount as it is.
  const esperado = retenidoEsperado(escrita);
  return (
    <Carta>
      <CabezaDelFormulario titulo="Nueva retención" alCancelar={alCancelar} />
      <Select
        label="Tipo de DTE original"
        placeholder="Tipo de DTE"
        searchable={false}
        options={TIPOS}
        value={escrita.tipoDte}
        onChange={(tipoDte) => cambiar({ tipoDte })}
      />
      <Campos>
        <CampoCodigo
          value={escrita.numDocumento}
          onChangeText={(numDocumento) => cambiar({ numDocumento })}
        />
        <CampoFecha
          pasada
          etiqueta="Fecha de emisión del DTE"
          value={escrita.fecha}
          onChangeText={(fecha) => cambiar({ fecha })}
        />
      </Campos>
      <Campos style={e.cifras}>
        <Select
          label="Código de retención"
          placeholder="Tipo de retención"
          searchable={false}
          options={CODIGOS}
          value={escrita.codigo}
          onChange={(codigo) => cambiar({ codigo })}
        />
        <Pista clase="info">{ayuda}</Pista>
        <Pista clase="info">{SOLO_IVA}</Pista>
        <Dos>
          <Columna>
            <CampoMonto
              etiqueta="Monto sujeto ($)"
              placeholder="0.00"
              value={escrita.monto}
              onChangeText={(monto) => cambiar({ monto })}
            />
          </Columna>
          <Columna style={e.ancha}>
            <CampoMonto
              etiqueta={tasa > 0 ? 'Retenido ($) · automático' : 'Retenido ($)'}
              placeholder="0.00"
              value={escrita.retenido}
              onChangeText={(retenido) => cambiar({ retenido })}
            />
          </Columna>
        </Dos>
        {esperado !== null && (
          <Ayuda tono="aviso">
            {`Con este código Hacienda espera ${formatCurrency(esperado)} y puede rechazar otro monto. Para otra tasa, usa el código C9.`}
          </Ayuda>
        )}
        <Pista clase="automatico">
          {tasa > 0 ? (
            <Text>
              El monto retenido se calcula automáticamente:{' '}
              <Fuerte>{`${Math.round(tasa * 100)}% IVA`}</Fuerte>. Puedes editarlo manualmente si es
              necesario.
            </Text>
          ) : (
            'Este código no tiene una tasa fija: escribe el monto retenido a mano.'
          )}
        </Pista>
        <Campo
          etiqueta="Descripción"
          placeholder="Descripción de la retención"
          multiline
          value={escrita.descripcion}
          error={errorDeLargo(escrita.descripcion, LARGOS.deRetencion)}
          onChangeText={(descripcion) => cambiar({ descripcion })}
        />
      </Campos>
    </Carta>
  );
}

/**
 * `ancha` gives the withheld amount more room than its neighbour, as its label grows with "·
 * automático" when the rate is fixed.
 */
const e = StyleSheet.create({
  primera: { marginTop: 0 },
  totales: { marginVertical: 12, backgroundColor: TINTE.violeta.fondo },
  cifras: { marginTop: 12 },
  ancha: { flex: 1.3 },
});

/*
 * Draws the form of a place, from its kind to the codes the authority gave it, with a preview of
 * how it appears on invoices. The values and their errors belong to the caller: edits go out
 * through `cambiar`, and `errorDe` answers with the message to show. The territory fields arrive
 * ready-made as a node. What is kept here is whether the fields for the authority's codes are
 * open.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { nombreDelTipo, TIPO_ESTABLECIMIENTO } from '@/lib/fiscal/catalogos/establecimientos';
import {
  comoSaleEnLaFactura,
  filaParaGuardar,
  type Ubicacion,
} from '@/lib/fiscal/emisor/ubicaciones';
import { Ayuda, Boton, Campo, Campos, Carta, Chico, Columna, Dos, Sec, Sobre } from '@/ui';
import { app, letra, monoespaciada } from '@/ui/tokens';
import {
  codigoLibre,
  conCodigos,
  type FormularioDeLugar,
  hayCasaMatriz,
} from './reglas/formularioDeLugar';
import { TiposDeLugar } from './TiposDeLugar';
import type { ErrorDe } from './useEditarLugar';

interface Props {
  form: FormularioDeLugar;
  /**
   * Takes just the fields that change; the owner of the form merges them into the rest.
   */
  cambiar: (cambios: Partial<FormularioDeLugar>) => void;
  errorDe: ErrorDe;
  /** The other active places. */
  otras: readonly Ubicacion[];
  /** The authority had already given this place codes of its own. */
  teniaCodigosMH: boolean;
  /** The fields for department, municipality and district. */
  territorio: ReactNode;
}

/**
 * Gives `false` for a missing or empty message, so nothing is drawn and no gap is left.
 */
const queja = (mensaje?: string) => !!mensaje && <Ayuda tono="mal">{mensaje}</Ayuda>;

export function CamposDelLugar({
  form,
  cambiar,
  errorDe,
  otras,
  teniaCodigosMH,
  territorio,
}: Props) {
  // The prop sets the first value only. A later change of `teniaCodigosMH` neither opens nor
  // closes the fields.
  const [conCodigosMH, setConCodigosMH] = useState(teniaCodigosMH);
  const esMatriz = form.tipo === TIPO_ESTABLECIMIENTO.CASA_MATRIZ;
  // A plain function that returns elements, not a component. A component defined in here would be
  // a new type on each render, and the input would be remounted and lose focus at every key. Text
  // is stored in capitals, so 's001' becomes 'S001'. The field only turns red; the message stands
  // once, below the pair.
  const codigoMH = (campo: 'codEstableMH' | 'codPuntoVentaMH', etiqueta: string, pista: string) => (
    <Columna>
      <Campo
        etiqueta={etiqueta}
        placeholder={pista}
        maxLength={4}
        autoCapitalize="characters"
        autoCorrect={false}
        value={form[campo]}
        error={!!errorDe(campo)}
        onChangeText={(texto) => cambiar({ [campo]: texto.toUpperCase() })}
      />
    </Columna>
  );
  // One message for both fields, the first problem found in either. It also opens the section, so
  // an error in these codes cannot stay hidden behind the button.
  const errorMH = errorDe('codEstableMH', 'codPuntoVentaMH');

  // Choosing a kind changes `tipo` and `codEstable` in one step, because the letter of the code
  // depends on the kind: apart, there would be a render with the code of the former kind. If no
  // code is free, `codigoLibre` gives an empty string and the preview shows a dash. The control
  // number in the preview is built with `conCodigos` and `filaParaGuardar`, the same path that
  // saving takes, so a change there shows up in both.
  return (
    <>
      <Sec chica titulo="¿Qué es este lugar?" />
      <TiposDeLugar
        elegido={form.tipo}
        hayCasaMatriz={hayCasaMatriz(otras)}
        alElegir={(tipo) => cambiar({ tipo, codEstable: codigoLibre(tipo, otras) })}
      />
      {queja(errorDe('tipo'))}
      <Campos style={e.aparte}>
        <Campo
          etiqueta="Nombre"
          placeholder={esMatriz ? 'Casa matriz' : 'Sucursal Centro'}
          value={form.nombre}
          error={errorDe('nombre')}
          onChangeText={(nombre) => cambiar({ nombre })}
        />
        <Campo
          etiqueta="Dirección"
          placeholder="Calle, número, colonia…"
          multiline
          maxLength={200}
          value={form.direccion}
          error={errorDe('direccion')}
          onChangeText={(direccion) => cambiar({ direccion })}
        />
      </Campos>
      <Ayuda>Va impresa en cada factura que salga de este lugar.</Ayuda>
      <Campos style={e.aparte}>{territorio}</Campos>
      {queja(errorDe('distritoCode'))}
      <Campos style={e.aparte}>
        <Campo
          etiqueta="Teléfono (opcional)"
          placeholder="2222-0000"
          keyboardType="phone-pad"
          maxLength={30}
          value={form.telefono}
          error={errorDe('telefono')}
          onChangeText={(telefono) => cambiar({ telefono })}
        />
      </Campos>
      <Carta style={[e.aparte, e.factura]}>
        <Sobre>Así sale en tus facturas</Sobre>
        <Text style={letra.cifraM}>
          {form.codEstable || '—'} · {form.codPuntoVenta || '—'}
        </Text>
        <Text style={e.numeroControl}>
          {comoSaleEnLaFactura(filaParaGuardar(conCodigos(form)))}
        </Text>
        <Chico>{`El código lo armamos nosotros: la letra le dice a Hacienda qué es el lugar (${nombreDelTipo(form.tipo).toLowerCase()}).`}</Chico>
        {queja(errorDe('codEstable', 'codPuntoVenta'))}
      </Carta>
      {conCodigosMH || errorMH ? (
        <>
          <Ayuda>
            Si registraste este establecimiento en el portal de Hacienda y te asignó códigos,
            ponelos acá: son los que viajan en el número de control.
          </Ayuda>
          <Dos style={e.aparte}>
            {codigoMH('codEstableMH', 'Establecimiento', form.codEstable || 'S001')}
            {codigoMH('codPuntoVentaMH', 'Punto de venta', form.codPuntoVenta || 'P001')}
          </Dos>
          {queja(errorMH)}
        </>
      ) : (
        <Boton variante="texto" tamano="p" onPress={() => setConCodigosMH(true)} style={e.aparte}>
          ¿Hacienda ya le asignó códigos a este local?
        </Boton>
      )}
    </>
  );
}

/**
 * The order of the spreads counts: `monoespaciada` wins over `letra.chico` where both set a
 * property, and the colour wins over both.
 */
const e = StyleSheet.create({
  aparte: { marginTop: 14 },
  factura: { gap: 6 },
  numeroControl: { ...letra.chico, ...monoespaciada, color: app.menta },
});

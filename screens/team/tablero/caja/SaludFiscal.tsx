import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { PosicionFiscal } from '@/lib/caja/posicionFiscal';
import type { Senal } from '@/lib/caja/senal';
import { nombreDeAmbiente } from '@/lib/fiscal/ambientes';
import { comoSaleEnLaFactura, type Ubicacion } from '@/lib/fiscal/emisor/ubicaciones';
import { formatDiaSV } from '@/lib/utils/fechas/formatFechaSV';
import { contar } from '@/lib/utils/texto/contar';
import { Carta, Chico, Dato, NoCargo, Sec, Sobre } from '@/ui';
import { letra } from '@/ui/tokens';
import { COLOR_DE_SENAL, e } from '../estilos';
import { Nota } from './Nota';
import type { SaludFiscal } from './useSaludFiscal';

interface Veredicto {
  nombre?: string;
  senal: Senal;
  titulo: string;
  detalle: string;
  cifra: { valor: number; de: string } | null;
  avisos: readonly string[];
  children?: ReactNode;
}

function CartaDeVeredicto({ nombre, senal, titulo, detalle, cifra, avisos, children }: Veredicto) {
  const color = COLOR_DE_SENAL[senal];
  return (
    <Carta>
      <View style={e.fila}>
        <View style={propios.textos}>
          {nombre && <Sobre>{nombre}</Sobre>}
          <Text style={[letra.filaTitulo, { color }]}>{titulo}</Text>
          <Chico>{detalle}</Chico>
        </View>
        {cifra && (
          <View style={propios.cifra}>
            <Text style={[letra.cifraM, { color }]}>{cifra.valor}</Text>
            <Chico>{cifra.de}</Chico>
          </View>
        )}
      </View>
      {children}
      {avisos.map((aviso) => (
        <Nota key={aviso}>{aviso}</Nota>
      ))}
    </Carta>
  );
}

function vence({ vigenciaHasta, diasParaVencer: dias }: PosicionFiscal): string {
  if (!vigenciaHasta) return 'sin fecha registrada';
  return (
    formatDiaSV(vigenciaHasta) +
    (dias !== null && dias >= 0 ? ` · en ${contar(dias, 'día', 'días')}` : '')
  );
}

export function PosicionDelRango({
  carga: { datos: p, error, recargar },
}: {
  carga: SaludFiscal['posicion'];
}) {
  if (!p && !error) return null;
  return (
    <>
      <Sec titulo="Tu posición fiscal" />
      {error || !p ? (
        <NoCargo titulo="No pudimos leer tu rango" alReintentar={recargar}>
          {error}
        </NoCargo>
      ) : (
        <CartaDeVeredicto
          senal={p.senal}
          titulo={p.dice}
          detalle={
            p.autorizada
              ? [`Rango ${p.rangoDesde}–${p.rangoHasta}`, p.resolucion].filter(Boolean).join(' · ')
              : 'Carga la resolución del MH para poder emitir'
          }
          cifra={p.autorizada ? { valor: p.restantes, de: 'quedan' } : null}
          avisos={p.avisos}
        >
          {p.autorizada && (
            <Dato enLinea etiqueta="Vence" style={e.junto}>
              {vence(p)}
            </Dato>
          )}
          {p.huecosDice && (
            <Dato
              enLinea
              etiqueta="Huecos"
            >{`${p.huecos.length} sin documento (${p.huecosDice})`}</Dato>
          )}
        </CartaDeVeredicto>
      )}
    </>
  );
}

interface PropsDeNumeracion {
  carga: SaludFiscal['series'];
  lugares: readonly Ubicacion[];
}

export function Numeracion({
  carga: { datos: series, error, recargar },
  lugares,
}: PropsDeNumeracion) {
  if (!series?.length && !error) return null;
  const nombreDe = (serie: string) => {
    const lugar = lugares.find((uno) => comoSaleEnLaFactura(uno).includes(serie));
    return lugar ? `${lugar.name} · ${serie}` : serie;
  };
  return (
    <>
      <Sec titulo="Tu numeración de facturas" />
      <View style={e.pila}>
        {error && (
          <NoCargo titulo="No pudimos leer tu numeración" alReintentar={recargar}>
            {error}
          </NoCargo>
        )}
        {series?.map(({ serie, senal, titulo, ambiente, ejercicio, emitidos, avisos }) => (
          <CartaDeVeredicto
            key={serie}
            {...{ senal, titulo, avisos }}
            nombre={series.length > 1 ? nombreDe(serie) : undefined}
            detalle={`${nombreDeAmbiente(ambiente)} · ejercicio ${ejercicio}`}
            cifra={{ valor: emitidos, de: 'emitidos' }}
          />
        ))}
      </View>
    </>
  );
}

const propios = StyleSheet.create({
  textos: { flex: 1, gap: 3 },
  cifra: { alignItems: 'flex-end' },
});

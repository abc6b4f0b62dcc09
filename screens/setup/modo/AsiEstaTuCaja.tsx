import { StyleSheet, View } from 'react-native';
import type { Empresa } from '@/lib/api/filas';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { useCarga } from '@/lib/hooks/useCarga';
import { conMiles } from '@/lib/utils/texto/conMiles';
import { Boleta, BoletaLinea, BoletaNombre, BoletaVacia, Boton } from '@/ui/onboarding';
import { leerRangosDe, quitarRango, type RangoCargado } from '../servidor';
import { modoDeLaEmpresa } from './reglas/modos';

const delAl = ({ rango_desde, rango_hasta }: RangoCargado) =>
  `Del N.º ${conMiles(rango_desde)} al N.º ${conMiles(rango_hasta)}`;

const quedan = ({ siguiente, rango_hasta }: RangoCargado) => siguiente <= rango_hasta;

function comoVa(rango: RangoCargado, enUso: boolean): string {
  if (!quedan(rango)) return 'Ya se usó completo';
  const numero = `N.º ${conMiles(rango.siguiente)}`;
  return enUso ? `Tu próxima venta lleva el ${numero}` : `Después sigue el ${numero}`;
}

/** How the business sells today, and the numbers that it sells with. */
export function AsiEstaTuCaja({ empresa }: { empresa: Empresa }) {
  const modo = modoDeLaEmpresa(empresa);
  const tipo = modo?.tipo;
  const { datos, error, recargar } = useCarga(
    async () => (tipo ? leerRangosDe(empresa.id, tipo) : []),
    [empresa.id, tipo],
  );
  const quitar = useAccion(quitarRango, { alTerminar: recargar });
  const preguntar = (rango: RangoCargado) =>
    showAlert(
      '¿Quitar este rango?',
      `${delAl(rango)}. Quítalo sólo si está mal escrito o Hacienda ya no lo autoriza. Las ventas que ya llevan sus números no cambian.`,
      [
        { text: 'Cancelar', style: 'cancel' },
        { text: 'Quitar', style: 'destructive', onPress: () => quitar.hacer(rango.id) },
      ],
    );
  if (!modo) return null;
  return (
    <Boleta titulo="Así está tu caja">
      <BoletaNombre>{modo.title}</BoletaNombre>
      <BoletaLinea>{modo.forma}</BoletaLinea>
      {!datos && !error && <BoletaVacia />}
      {!datos && error && <BoletaLinea>No pudimos leer tu rango: {error}</BoletaLinea>}
      {tipo && datos?.length === 0 && <BoletaLinea>Sin rango cargado</BoletaLinea>}
      {datos?.map((rango, i) => (
        <View key={rango.id} style={e.rango}>
          <View style={e.texto}>
            <BoletaLinea>{delAl(rango)}</BoletaLinea>
            {!!rango.resolucion && <BoletaLinea>Resolución {rango.resolucion}</BoletaLinea>}
            {/* A register counts its own tickets. */}
            {tipo === '02' && <BoletaLinea>{comoVa(rango, i === 0)}</BoletaLinea>}
          </View>
          {quedan(rango) && (
            <Boton chico variante="texto" apagado={quitar.ocupado} onPress={() => preguntar(rango)}>
              Quitar
            </Boton>
          )}
        </View>
      ))}
    </Boleta>
  );
}

const e = StyleSheet.create({
  rango: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  texto: { flex: 1 },
});

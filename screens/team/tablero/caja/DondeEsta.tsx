import { StyleSheet, View } from 'react-native';
import type { ResumenDelDia } from '@/lib/caja/resumirDia';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { Chico, Fila, Lista, Pastilla, Sec } from '@/ui';
import { e } from '../estilos';

const DESTINOS = [
  {
    destino: 'caja',
    titulo: 'En tu caja',
    sub: 'Lo puedes contar ahora',
    color: 'verde',
    icono: 'efectivo',
  },
  {
    destino: 'banco',
    titulo: 'En tu banco',
    sub: 'Llega a tu cuenta',
    color: 'azul',
    icono: 'banco',
  },
  {
    destino: 'digital',
    titulo: 'Billetera digital',
    sub: 'Fuera del cajón',
    color: 'violeta',
    icono: 'telefono',
  },
  {
    destino: 'credito',
    titulo: 'Al crédito',
    sub: 'Todavía no lo cobras',
    color: 'amarillo',
    icono: 'reloj',
  },
  {
    destino: 'desconocido',
    titulo: 'Sin identificar',
    sub: 'No dice cómo se cobró',
    color: 'gris',
    icono: 'pregunta',
  },
] as const;

function Metodo({ etiqueta, verificado, cuantas, monto }: ResumenDelDia['porMetodo'][number]) {
  return (
    <View style={[e.fila, propios.metodo]}>
      <Chico style={e.todo}>
        {!verificado && etiqueta === 'Tarjeta' ? `${etiqueta}  ·  en tu terminal` : etiqueta}
      </Chico>
      {verificado && (
        <Pastilla tono="ok" icono="escudoCheck" alto={20}>
          Wompi
        </Pastilla>
      )}
      <Chico>{cuantas}</Chico>
      <Chico style={propios.monto}>{formatCurrency(monto)}</Chico>
    </View>
  );
}

export function DondeEsta({
  resumen: { total, porDestino, porMetodo },
}: {
  resumen: ResumenDelDia;
}) {
  if (total <= 0) return null;
  return (
    <>
      <Sec titulo="¿Dónde está tu plata?" />
      <Lista>
        {DESTINOS.filter(({ destino }) => porDestino[destino] > 0).map(
          ({ destino, sub, ...fila }) => {
            const monto = porDestino[destino];
            const metodos = porMetodo.filter((metodo) => metodo.destino === destino);
            return (
              <View key={destino}>
                <Fila
                  {...fila}
                  // Credit lies outside the total.
                  detalle={
                    destino === 'credito' ? sub : `${sub} · ${Math.round((monto * 100) / total)}%`
                  }
                  monto={formatCurrency(monto)}
                />
                {metodos.length > 1 &&
                  metodos.map((metodo) => (
                    <Metodo key={metodo.codigo + metodo.verificado} {...metodo} />
                  ))}
              </View>
            );
          },
        )}
      </Lista>
    </>
  );
}

const propios = StyleSheet.create({
  metodo: { marginLeft: 54, marginBottom: 10 },
  monto: { minWidth: 60, textAlign: 'right' },
});

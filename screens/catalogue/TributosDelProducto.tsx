/*
 * Lists the specific taxes offered to the company's sector, each with a switch that adds its code
 * to the product or takes it out. The sector comes from the profile store and the chosen codes
 * from the parent, which receives a whole new list at each change. The small functions above the
 * component word each tax: its short title, its rate and its note.
 */
import { StyleSheet, View } from 'react-native';
import {
  nombreOficial,
  type TributoEspecifico,
  tributosOfrecidos,
  vaEnSuLinea,
} from '@/lib/fiscal/precios/tributos';
import { useProfileStore } from '@/stores/useProfileStore';
import { Ayuda, Fila, Grupo, Interruptor, Sec } from '@/ui';

interface Props {
  gravado: boolean;
  elegidos: readonly string[];
  alCambiar: (elegidos: string[]) => void;
}

/**
 * Keeps what follows the last long dash of the official name: "A — B" under code X becomes "[X]
 * B". A name without a dash stays whole, as does one that ends in a dash, and a code without an
 * official name stands for itself.
 */
function tituloDe({ codigo }: TributoEspecifico): string {
  const oficial = nombreOficial(codigo) ?? codigo;
  return `[${codigo}] ${oficial.split('—').at(-1)?.trim() || oficial}`;
}

function tasaDe({ codigo, valor, unidad, exentoDeIva }: TributoEspecifico): string {
  // With a unit, `valor` is dollars for each unit: 0.2 reads "$0.2000/" and the unit. Without one
  // it is a fraction of the price, so 0.05 reads "5%". The unit must be checked first, or an
  // amount would be shown as a percentage.
  if (unidad) return `$${valor.toFixed(4)}/${unidad}`;
  const porciento = `${(valor * 100).toFixed(0)}%`;
  if (vaEnSuLinea(codigo)) return `${porciento}, ya dentro del precio`;
  return `${porciento} del precio${exentoDeIva ? ' sin IVA' : ''}`;
}

function detalleDe(tributo: TributoEspecifico): string {
  // A tax without a note leaves no dangling separator.
  return [tasaDe(tributo), tributo.nota].filter(Boolean).join(' · ');
}

/** The specific taxes of the company's sector that a taxed product may carry. */
export function TributosDelProducto({ gravado, elegidos, alCambiar }: Props) {
  // `||` rather than `??`, so an empty sector also counts as general, as does a profile not loaded
  // yet.
  const sector = useProfileStore((s) => s.company?.sector) || 'general';
  if (sector === 'general') {
    return (
      <Ayuda>
        Para tributos especiales (FOVIAL, COTRANS y otros), elige tu sector en Ajustes → Mi negocio
        → Sector.
      </Ayuda>
    );
  }
  const ofrecidos = tributosOfrecidos(sector);
  // This comes after the check for the general sector, so the hint about choosing a sector also
  // shows for a product that is not taxed.
  if (!gravado || ofrecidos.length === 0) return null;
  return (
    <View>
      <Sec chica titulo="Tributos específicos" />
      <Grupo sangria={16}>
        {ofrecidos.map((tributo) => {
          const { codigo } = tributo;
          return (
            <Fila
              key={codigo}
              titulo={tituloDe(tributo)}
              estiloTitulo={e.titulo}
              detalle={detalleDe(tributo)}
              detalleLibre
              derecha={
                <Interruptor
                  etiqueta={`Aplicar ${codigo}`}
                  valor={elegidos.includes(codigo)}
                  alCambiar={(aplica) =>
                    alCambiar(
                      aplica ? [...elegidos, codigo] : elegidos.filter((otro) => otro !== codigo),
                    )
                  }
                />
              }
            />
          );
        })}
      </Grupo>
    </View>
  );
}

const e = StyleSheet.create({ titulo: { fontSize: 15, lineHeight: 20 } });

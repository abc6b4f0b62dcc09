/*
 * Runs the form for a register's printed Z report. Typed, read and pasted values all enter through
 * llenar into one state, escrito. On each render examinar compares that state with the last cut
 * found for the chosen place and register, and its result drives the fields, the verification, the
 * button and the saving. The screen goes back once useGuardarCorte reports that it has finished.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useCarga } from '@/lib/hooks/useCarga';
import type { PropsDe } from '@/lib/navegacion';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { textoONull } from '@/lib/utils/texto/textoONull';
import { lugarDeTrabajo } from '@/stores/lugarDeTrabajo';
import { useLocationStore } from '@/stores/useLocationStore';
import { useProfileStore } from '@/stores/useProfileStore';
import { Boton, Cab, Campo, Chip, Chips, Cuerpo, Pantalla, Pie, Sec } from '@/ui';
import { SobreElTeclado } from '@/ui/hojas/SobreElTeclado';
import { CamposDelCorte } from './libroZ/captura/CamposDelCorte';
import { HojaDeLaCinta, Lectores } from './libroZ/captura/Lectores';
import { useGuardarCorte } from './libroZ/captura/useGuardarCorte';
import { Verificacion } from './libroZ/captura/Verificacion';
import { type Escrito, type Examen, enBlanco, examinar } from './libroZ/reglas/formulario';
import { leerUltimoCorte } from './libroZ/servidor';

/**
 * The order sets which problem is named: an overlapping range wins over missing fields, and the
 * verdict only matters when neither applies. A cut that is not verified can still be saved, for
 * later checking.
 */
function textoDelBoton({ bloqueado, incompleto, veredicto }: Examen): string {
  if (bloqueado) return 'Ese rango se pisa con otro corte';
  if (incompleto) return 'Faltan el rango, el conteo o las ventas';
  return veredicto === 'verificado' ? 'Guardar en el libro' : 'Guardar para revisar';
}

/** Turns a register's printed Z report into a cut of the book, checked while it is typed. */
export function CapturarCorteZScreen({ navigation }: PropsDe<'CapturarCorteZ'>) {
  const empresaId = useProfileStore((s) => s.company?.id);
  const lugares = useLocationStore((s) => s.locations);
  // Worked out on every render, while the form keeps the day it was opened with as its starting
  // date.
  const hoy = diaSV(Date.now());
  // Undefined until a chip is pressed; until then the place comes from lugarDeTrabajo.
  const [elegido, setElegido] = useState<string>();
  const [escrito, setEscrito] = useState(() => enBlanco(hoy));
  const [pegando, setPegando] = useState(false);
  // Merges into the latest state rather than the one of this render, so two fills in a row do not
  // erase each other's fields.
  const llenar = (campos: Partial<Escrito>) => setEscrito((antes) => ({ ...antes, ...campos }));

  const lugar = elegido ?? lugarDeTrabajo();
  const caja = textoONull(escrito.caja);
  // The previous cut belongs to a company, place and register, so a change in any of them calls
  // for another lookup. Wrapping it in an object keeps "no previous cut", a null anterior, apart
  // from data that has not arrived. Without a company nothing is asked.
  const busqueda = useCarga(
    async () => ({ anterior: empresaId ? await leerUltimoCorte(empresaId, lugar, caja) : null }),
    [empresaId, lugar, caja],
  );
  // Before the lookup answers, anterior is undefined and the examination runs without it; the save
  // button stays off while the lookup is loading for that reason.
  const examen = examinar(escrito, busqueda.datos?.anterior, hoy);

  const { guardar, guardando } = useGuardarCorte({
    escrito,
    examen,
    lugar,
    // The hook can move the cut to another day, and the change goes through the same state as
    // typing, so the form shows it and the examination runs again.
    alCambiarElDia: (fecha) => llenar({ fecha }),
    alTerminar: () => navigation.goBack(),
  });

  return (
    <Pantalla>
      <SobreElTeclado style={e.llena}>
        <Cuerpo conPie>
          <Cab
            titulo="Nuevo corte Z"
            detalle="Copia lo que dice la cinta"
            derecha={<Lectores alPegar={() => setPegando(true)} llenar={llenar} />}
          />
          <Sec titulo="¿De qué caja?" />
          {lugares.length > 0 && (
            <Chips etiqueta="Local" style={e.lugares}>
              {lugares.map(({ id, name }) => (
                <Chip key={id} activo={id === lugar} onPress={() => setElegido(id)}>
                  {name}
                </Chip>
              ))}
            </Chips>
          )}
          <CamposDelCorte escrito={escrito} examen={examen} llenar={llenar} />
          <Sec titulo="La cinta se verifica sola" />
          <Verificacion examen={examen} busqueda={busqueda} />
          <Campo
            etiqueta="Observaciones (opcional)"
            placeholder="Ej.: 3 tiquetes anulados por devolución"
            value={escrito.notas}
            onChangeText={(notas) => llenar({ notas })}
            multiline
            maxLength={1000}
            style={e.notas}
          />
        </Cuerpo>
      </SobreElTeclado>
      <Pie>
        <Boton
          variante={examen.bloqueado ? 'peligro' : 'verde'}
          apagado={examen.incompleto || examen.bloqueado || busqueda.cargando}
          cargando={guardando}
          onPress={guardar}
        >
          {textoDelBoton(examen)}
        </Boton>
      </Pie>
      <HojaDeLaCinta visible={pegando} alCerrar={() => setPegando(false)} llenar={llenar} />
    </Pantalla>
  );
}

const e = StyleSheet.create({
  llena: { flex: 1 },
  lugares: { marginBottom: 12 },
  notas: { marginTop: 20 },
});

/*
 * Takes a typed cut to the server in up to four steps: it looks up the day of the tickets, asks
 * about the day if the look-up returns one, asks whether the taxed sales carry their VAT if the
 * figures don't tell, and stores the row. The chosen day travels between the steps as an argument.
 * Cancelling a question ends the run with nothing stored.
 */
import { useRef } from 'react';
import { uuid } from '@/lib/device/azar';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { diaEnPalabras } from '@/lib/utils/fechas/fechaEnPalabras';
import { useProfileStore } from '@/stores/useProfileStore';
import { type Escrito, type Examen, filaDelCorte } from '../reglas/formulario';
import { guardarCorteZ, leerDiaDeLaCinta } from '../servidor';

interface Corte {
  escrito: Escrito;
  examen: Examen;
  lugar: string | null;
  /** Another day than the one typed was chosen. */
  alCambiarElDia: (fecha: string) => void;
  alTerminar: () => void;
}

const SIN_GUARDAR = {
  alFallar: (mensaje: string) => showAlert('No se guardó', mensaje),
  siFalla: 'Intenta de nuevo.',
};

/** Stores a typed cut, after asking what its figures leave open: a stored one never changes. */
export function useGuardarCorte({ escrito, examen, lugar, alCambiarElDia, alTerminar }: Corte) {
  const empresaId = useProfileStore((s) => s.company?.id);
  // A ref, since the id must outlive renders without causing one. If storing fails and the same
  // cut is sent again, it carries the same id.
  const intento = useRef({ corte: '', id: '' });
  const guardar = useAccion(guardarCorteZ, {
    ...SIN_GUARDAR,
    alTerminar: () =>
      showAlert('Corte guardado', 'Ya está en el libro y entra en la declaración del mes.', [
        { text: 'OK', onPress: alTerminar },
      ]),
  });

  const guardarCon = (fecha: string, gravadaEsBruta: boolean | null) => {
    if (!empresaId) return;
    // The day comes in as an argument and overrides the form's, because the `escrito` of this
    // closure still holds the day typed before the change.
    const fila = filaDelCorte({ ...escrito, fecha }, examen, gravadaEsBruta);
    const corte = { company_id: empresaId, location_id: lugar, ...fila };
    // The same cut again keeps its id, a changed one is another.
    const clave = JSON.stringify(corte);
    // The key also covers the company, the place and the answer about VAT, so answering "Sí" after
    // a failed "No" makes a new id.
    if (intento.current.corte !== clave) intento.current = { corte: clave, id: uuid() };
    guardar.hacer({ id: intento.current.id, ...corte });
  };

  const preguntarPorElIva = (fecha: string) =>
    showAlert(
      '¿La venta gravada trae el IVA adentro?',
      'Los números de la cinta no lo dicen, y de eso depende la base que se declara.',
      [
        { text: 'Cancelar', style: 'cancel' },
        { text: 'Sí', onPress: () => guardarCon(fecha, true) },
        { text: 'No', onPress: () => guardarCon(fecha, false) },
      ],
    );
  // `examen.gravadaEsBruta` may still be null here: without taxed sales there is nothing to ask.
  const guardarEn = (fecha: string) =>
    examen.faltaElIva ? preguntarPorElIva(fecha) : guardarCon(fecha, examen.gravadaEsBruta);

  // A tape that is captured the next morning bears that morning's date, unless somebody changes it.
  const preguntarPorElDia = (escrita: string, delCierre: string) => {
    const [hoy, suyo] = [escrita, delCierre].map((dia) => diaEnPalabras(dia, false));
    showAlert(
      `¿Es la cinta del ${suyo}?`,
      `El cierre de caja de ese día ya tiene estos tiquetes, y aquí dice ${hoy}. Cada venta se declara una sola vez, en su día.`,
      [
        {
          text: `Sí, es del ${suyo}`,
          onPress: () => {
            alCambiarElDia(delCierre);
            guardarEn(delCierre);
          },
        },
        { text: `No, es del ${hoy}`, onPress: () => guardarEn(escrita) },
        { text: 'Cancelar', style: 'cancel' },
      ],
    );
  };

  const fecha = escrito.fecha.trim();
  const { docDel: doc_del, docAl: doc_al } = examen.cifras;
  const buscarElDia = useAccion(
    async () =>
      empresaId && leerDiaDeLaCinta(empresaId, { fecha, location_id: lugar, doc_del, doc_al }),
    {
      ...SIN_GUARDAR,
      // A look-up that finds no day goes straight on with the typed one.
      alTerminar: (dia) => (dia ? preguntarPorElDia(fecha, dia) : guardarEn(fecha)),
    },
  );
  // Busy during the look-up as well as the storing, so the caller can show both as one action.
  return { guardar: buscarElDia.hacer, guardando: buscarElDia.ocupado || guardar.ocupado };
}

/*
 * Holds the state of the whole declaration and hands it to the screens as one object. Documents
 * enter through a file or the typed form, both by way of agregar, and those without objections are
 * sent to the server by one of three actions. The answer is kept raw and turned into display data
 * on each render. Actions run one at a time and resolve to true only when the request went well;
 * otherwise the reason is left in error.
 */
import { useMemo, useRef, useState } from 'react';
import { elegirArchivoDelAparato } from '@/lib/device/elegirArchivoDelAparato';
import { impacto } from '@/lib/device/haptica';
import { ejercicioActual } from '@/lib/fiscal/numeracion/ejercicioActual';
import {
  textoDelErrorDeNumeracion,
  textosDeLaNumeracion,
} from '@/lib/fiscal/numeracion/textosDeLaNumeracion';
import { useProfileStore } from '@/stores/useProfileStore';
import { continuarNumeracion, type ModoDeDeclarar } from '../servidor';
import {
  conDeclarado,
  type Declarado,
  leerArchivoDeclarado,
  leerEscrito,
  MAXIMO_DE_BYTES,
  type RespuestaDeNumeracion,
} from './reglas/declarados';
import { tituloDeDocumentos, vistaDeRespuesta } from './reglas/vista';

const SIN_SERVIDOR = 'No pudimos comunicarnos con el servidor. Revisa tu conexión.';
const NO_SE_MOVIO =
  'Hacienda no confirmó el documento esta vez, así que tu numeración no se movió. Vuelve a intentarlo en un momento.';
const NO_ABRE = 'No pudimos abrir ese archivo. Intenta de nuevo o escribe los números a mano.';

/** The form for whoever has the numbers on paper. */
function useEscrito(agregar: (declarado: Declarado) => void) {
  const [manual, setManual] = useState(false);
  const [nc, setNc] = useState('');
  const [cg, setCg] = useState('');
  const [errorManual, setErrorManual] = useState<string | null>(null);
  // A failed reading leaves the form open with its text, so that the person can correct it.
  // Success empties both fields and closes the form.
  function agregarEscrito() {
    const lectura = leerEscrito(nc, cg);
    setErrorManual(lectura.ok ? null : lectura.motivo);
    if (!lectura.ok) return;
    agregar(lectura.declarado);
    setNc('');
    setCg('');
    setManual(false);
  }
  return { manual, setManual, nc, setNc, cg, setCg, errorManual, agregarEscrito };
}

/** Collects the previous system's last documents, has the authority confirm them, moves the numbering. */
export function useDeclararNumeracion() {
  const company = useProfileStore((s) => s.company);
  const ejercicio = ejercicioActual();
  const [docs, setDocs] = useState<Declarado[]>([]);
  // What is sent. Documents with objections stay in docs for the screen but are left out here.
  const utiles = useMemo(() => docs.filter(({ reparos }) => reparos.length === 0), [docs]);
  const [errorArchivo, setErrorArchivo] = useState<string | null>(null);
  const [trabajando, setTrabajando] = useState<ModoDeDeclarar | 'archivo' | null>(null);
  const [error, setError] = useState<string | null>(null);
  const [respuesta, setRespuesta] = useState<RespuestaDeNumeracion | null>(null);
  // A ref and not state, because it changes at once: two taps before the next render would both
  // still see the old state and send twice.
  const pidiendo = useRef(false);

  function agregar(declarado: Declarado) {
    void impacto('leve');
    setDocs((antes) => conDeclarado(antes, declarado));
  }

  async function elegirArchivo() {
    setErrorArchivo(null);
    setTrabajando('archivo');
    try {
      const archivo = await elegirArchivoDelAparato();
      // Without a chosen file there is no error to show; the finally block still runs and stops
      // the busy mark.
      if (!archivo) return;
      // Reading up to 2,000,001 bytes lets leerArchivoDeclarado tell a file over the limit from
      // one of exactly 2,000,000.
      const bytes = await archivo.leer(MAXIMO_DE_BYTES + 1);
      const empresa = company ?? { mh_environment: null, nit: null };
      const lectura = leerArchivoDeclarado(archivo.nombre, bytes, empresa, ejercicio);
      if (lectura.ok) agregar(lectura.declarado);
      else setErrorArchivo(lectura.motivo);
    } catch {
      setErrorArchivo(NO_ABRE);
    } finally {
      setTrabajando(null);
    }
  }

  /** Null when it went well, else what the person reads. */
  async function pedir(companyId: string, modo: ModoDeDeclarar): Promise<string | null> {
    const { cuerpo, error: fallo } = await continuarNumeracion(companyId, modo, utiles);
    // Stored before the error checks, so each document's fate can be shown even when the request
    // as a whole failed. Starting from zero leaves the last review in place.
    if (cuerpo?.documentos && modo !== 'desde_cero') setRespuesta(cuerpo);
    if (fallo || !cuerpo || cuerpo.error)
      return textoDelErrorDeNumeracion(cuerpo?.error || SIN_SERVIDOR, cuerpo?.causa);
    // An answer without an error is not enough when applying: unless aplicado is exactly true, the
    // numbering is reported as not moved.
    if (modo === 'aplicar' && cuerpo.vista?.aplicado !== true) return NO_SE_MOVIO;
    // Reviewing doesn't reload the company; the other two modes do, and wait for it, so a caller
    // that gets true already finds the store refreshed.
    if (modo !== 'revisar') await useProfileStore.getState().loadCompany();
    void impacto('leve');
    return null;
  }

  const accion = (modo: ModoDeDeclarar) => async (): Promise<boolean> => {
    if (!company || pidiendo.current) return false;
    pidiendo.current = true;
    setError(null);
    setTrabajando(modo);
    // The catch turns a throw into a message, so the lines below always run. Otherwise pidiendo
    // would stay true and each later action would return false.
    const queja = await pedir(company.id, modo).catch(() => SIN_SERVIDOR);
    pidiendo.current = false;
    setError(queja);
    setTrabajando(null);
    return queja === null;
  };

  return {
    company,
    textos: textosDeLaNumeracion(company?.mh_environment, ejercicio),
    tituloDeDocumentos: tituloDeDocumentos(company?.mh_environment, ejercicio),
    docs,
    utiles,
    quitar: (clave: string) => setDocs((antes) => antes.filter((doc) => doc.clave !== clave)),
    elegirArchivo,
    errorArchivo,
    escrito: useEscrito(agregar),
    trabajando,
    error,
    setError,
    revision: vistaDeRespuesta(respuesta, company),
    verificar: accion('revisar'),
    aplicar: accion('aplicar'),
    desdeCero: accion('desde_cero'),
  };
}

/**
 * Taken from the hook's own return type, so the screens follow its changes. Screens that belong
 * together need the same object: each call of the hook starts its own list and answer.
 */
export interface ConDeclaracion {
  declaracion: ReturnType<typeof useDeclararNumeracion>;
}

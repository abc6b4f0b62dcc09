/*
 * Fits the shared list sheet out for the dark onboarding screens: it supplies the look, the search
 * function and the text for a search without results, and passes the rest of the props through.
 * Visibility and the chosen value stay with the caller, which gets choices through alElegir and
 * closes the sheet in alCerrar.
 */
import { StyleSheet } from 'react-native';
import { buscarTexto } from '@/lib/utils/texto/buscarTexto';
import { FAMILIA } from '../familia';
import { HojaConLista, type OpcionDeLista } from '../hojas/HojaConLista';
import { tabular } from '../tokens';
import { noche } from './tokens';

interface Props {
  visible: boolean;
  titulo: string;
  opciones: readonly OpcionDeLista[];
  valor?: string | null;
  alElegir: (valor: string) => void;
  /** Called whenever the sheet has to close, also after a choice. */
  alCerrar: () => void;
  /** With more options than this they can be searched. */
  buscarDesde?: number;
}

/**
 * Searches label and detalle as one text, so a query can match either. A missing detalle is
 * replaced first, or the word "undefined" would become searchable.
 */
const hallar = (opciones: readonly OpcionDeLista[], consulta: string) =>
  buscarTexto(opciones, consulta, ({ label, detalle }) => `${label} ${detalle ?? ''}`);

/**
 * The limit itself doesn't count: with the default, 12 options show no search box and 13 do.
 * buscarDesde is taken out of the props here and goes no further.
 */
export function HojaDeOpciones({ buscarDesde = 12, ...resto }: Props) {
  return (
    <HojaConLista
      {...resto}
      conBusca={resto.opciones.length > buscarDesde}
      hallar={hallar}
      sinHallazgos={(consulta) => `Nada con «${consulta}».`}
      vista={VISTA}
    />
  );
}

const sans = { fontFamily: FAMILIA.sans };
/**
 * Kept outside the component, so each render hands HojaConLista the same object and the styles are
 * created once.
 */
const VISTA = {
  orillaDeAbajo: 16,
  cajaDeBuscar: { lado: 20, placeholder: 'Buscar' },
  cerrar: { tamano: 22, color: noche.texto2 },
  check: { tamano: 20 },
  tenue: noche.texto3,
  estilos: StyleSheet.create({
    velo: { backgroundColor: 'rgba(2,4,3,0.64)' },
    caja: {
      maxHeight: '78%',
      paddingHorizontal: 20,
      borderTopLeftRadius: 28,
      borderTopRightRadius: 28,
      borderTopWidth: 1,
      borderTopColor: noche.linea2,
      backgroundColor: '#0C1310',
    },
    asa: { width: 36, backgroundColor: 'rgba(242,246,243,0.2)' },
    cabeza: {},
    titulo: { fontFamily: FAMILIA.sansFuerte, fontSize: 20, lineHeight: 26, color: noche.texto },
    busca: {
      height: 48,
      gap: 10,
      marginBottom: 8,
      paddingHorizontal: 14,
      borderRadius: 12,
      borderWidth: 1,
      borderColor: noche.linea2,
      backgroundColor: noche.fondo3,
    },
    entrada: { ...sans, fontSize: 16, color: noche.texto },
    fila: { gap: 12, minHeight: 52, paddingVertical: 12, paddingHorizontal: 4 },
    filaHundida: { backgroundColor: 'rgba(242,246,243,0.04)' },
    raya: { backgroundColor: noche.linea },
    detalle: {
      fontFamily: FAMILIA.sansMedia,
      fontSize: 12,
      lineHeight: 16,
      color: noche.texto3,
      ...tabular,
    },
    texto: { ...sans, fontSize: 16, lineHeight: 22, color: noche.texto },
    textoActual: { color: noche.verde },
    vacio: { ...sans, fontSize: 14, paddingVertical: 20, color: noche.texto3 },
  }),
};

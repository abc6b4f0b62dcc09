/*
 * Turns alerts and figures that were already worked out into the cards of the home screen.
 * slidesDeInicio goes through a Situacion in a fixed order and adds at most one slide per concern,
 * so the order of its blocks is the order of the result. The contingency and register slides take
 * their wording from helpers that branch on the alert's kind, while the others are written in
 * place. No clock is read here: deadlines and remaining time arrive inside the alerts.
 */
import type { TextosDeLaNumeracion } from '@/lib/fiscal/numeracion/textosDeLaNumeracion';
import { formatCurrency } from '@/lib/utils/dinero/formatCurrency';
import { diaSV } from '@/lib/utils/fechas/diaSV';
import { diaEnPalabras, MESES } from '@/lib/utils/fechas/fechaEnPalabras';
import { contar } from '@/lib/utils/texto/contar';
import type { NombreDeIlustracion } from '@/ui/ilustraciones/ilustraciones';
import type { ColorDeSlide } from '@/ui/tokens';
import type { AlertaDeCaja, AlertaDeContingencia } from './alertas';
import type { NumerosDelMes } from './numerosDelMes';

export interface SlideDeInicio {
  id: string;
  color: ColorDeSlide;
  etiqueta: string;
  /**
   * Marks a slide as pressing. It may be absent, as it is for the technical report, and that
   * counts as not pressing.
   */
  vivo?: boolean;
  titulo: string;
  enfasis: string;
  texto: string;
  accion: string;
  ruta:
    | 'Contingencia'
    | 'ContinuarNumeracion'
    | 'MHCredentials'
    | 'Firma'
    | 'ModoNegocio'
    | 'DeclaracionEOE'
    | 'ControlInterno'
    | 'Reportes';
  arte: NombreDeIlustracion;
}

/**
 * Null or false in a field means that there is nothing to say about it; when they all are, no
 * slide comes out.
 */
export interface Situacion {
  contingencia: AlertaDeContingencia | null;
  /** The open question about earlier numbering, when there is one. */
  numeracion: TextosDeLaNumeracion['recordatorio'] | null;
  faltanCredenciales: boolean;
  faltaFirma: boolean;
  caja: AlertaDeCaja | null;
  /** Null while the figures are not known. */
  mes: NumerosDelMes | null;
}

/** Of an instant; a business day is one of the device's calendar. */
const diaDe = (instante: Date) => diaEnPalabras(diaSV(instante), false);

/**
 * Gives only what varies with the alert; slidesDeInicio adds the id, colour, label, route and art
 * that the kinds share.
 */
function textoDeContingencia(alerta: AlertaDeContingencia) {
  switch (alerta.kind) {
    case 'informe':
      return {
        titulo: 'Informe técnico de',
        enfasis: 'contingencia',
        texto: `Lleva ${alerta.daysActive} días abierta. Hacienda lo pide después de 3.`,
        accion: 'Gestionarlo',
      };
    case 'transmit': {
      // Rounded down so that the card does not promise more time than is left: 62.4 reads as 62 h,
      // while 0.5 becomes 0 and takes the "menos de 1 hora" wording.
      const horas = Math.floor(alerta.hoursLeft);
      const queda = horas < 1 ? 'Te queda menos de 1 hora' : `Te quedan ${horas} h`;
      return {
        vivo: alerta.urgent,
        titulo: 'Tus ventas esperan a',
        enfasis: 'Hacienda',
        texto: `${queda} de las 72 h. Vence el ${diaDe(alerta.deadline)}.`,
        accion: 'Transmitir ahora',
      };
    }
    case 'transmit_overdue':
      return {
        vivo: true,
        titulo: 'El plazo de 72 h',
        enfasis: 'venció',
        texto: `Venció el ${diaDe(alerta.deadline)}. Transmítelas cuanto antes.`,
        accion: 'Transmitir ahora',
      };
  }
}

function slideDeCaja(alerta: AlertaDeCaja): SlideDeInicio {
  if (alerta.kind === 'configure') {
    return {
      id: 'caja',
      color: 'turquesa',
      etiqueta: 'Tu caja',
      titulo: 'Configura tu',
      enfasis: 'caja',
      texto: 'Carga tus correlativos de Hacienda. Toma un minuto.',
      accion: 'Configurar',
      ruta: 'ModoNegocio',
      arte: 'tilePos',
    };
  }
  const { daysLeft, deadline, prevMonthLabel } = alerta;
  const quedan = daysLeft === 1 ? 'Te queda 1 día hábil' : `Te quedan ${daysLeft} días hábiles`;
  // The last three business days count as near: 3 marks the slide and 4 does not. The date is read
  // with getDate and getMonth instead of diaDe, because this deadline is a day of the device's
  // calendar and a change of zone could move it to the day next to it.
  return {
    id: 'eoe',
    color: 'naranja',
    etiqueta: 'Declaración EOE',
    vivo: daysLeft <= 3,
    titulo: 'La EOE de',
    enfasis: prevMonthLabel,
    texto: `${quedan}. Vence el ${deadline.getDate()} de ${MESES[deadline.getMonth()]}.`,
    accion: 'Confirmarla',
    ruta: alerta.deRegistradora ? 'ControlInterno' : 'DeclaracionEOE',
    arte: 'tileReportes',
  };
}

/** What the business owes, lacks or has achieved, the most pressing first. */
export function slidesDeInicio(situacion: Situacion): SlideDeInicio[] {
  const { contingencia, numeracion, faltanCredenciales, faltaFirma, caja, mes } = situacion;
  const slides: SlideDeInicio[] = [];
  if (contingencia) {
    slides.push({
      id: 'contingencia',
      color: 'ambar',
      etiqueta: 'Contingencia',
      ...textoDeContingencia(contingencia),
      ruta: 'Contingencia',
      arte: 'slideContingencia',
    });
  }
  if (numeracion) {
    // The spread brings the label, title, emphasis and text, so this block fixes just the look and
    // the destination.
    slides.push({
      id: 'numeracion',
      color: 'indigo',
      ...numeracion,
      accion: 'Contestar',
      ruta: 'ContinuarNumeracion',
      arte: 'tileFacturas',
    });
  }
  // Shared by two slides that exclude each other. Without "as const" the colour and the art would
  // widen to string and no longer fit SlideDeInicio.
  const primerosPasos = {
    color: 'violeta',
    etiqueta: 'Primeros pasos',
    arte: 'slideFirma',
  } as const;
  // One step at a time: with both missing, only the credentials are asked for, and the signature
  // shows up once they are in place.
  if (faltanCredenciales) {
    slides.push({
      ...primerosPasos,
      id: 'credenciales',
      titulo: 'Faltan tus',
      enfasis: 'credenciales',
      texto: 'Hacienda las pide para recibir tus facturas.',
      accion: 'Configurarlas',
      ruta: 'MHCredentials',
    });
  } else if (faltaFirma) {
    slides.push({
      ...primerosPasos,
      id: 'firma',
      titulo: 'Falta tu',
      enfasis: 'firma',
      texto: 'Súbela una vez desde una computadora.',
      accion: 'Subir certificado',
      ruta: 'Firma',
    });
  }
  if (caja) slides.push(slideDeCaja(caja));
  // Either figure is enough to show the month. Unknown figures (null) and a month with both at
  // zero give no slide.
  if (mes && (mes.documentos > 0 || mes.facturado > 0)) {
    slides.push({
      id: 'mes',
      color: 'verde',
      etiqueta: mes.propios ? 'Mi mes' : 'Este mes',
      titulo: formatCurrency(mes.facturado),
      enfasis: 'facturado',
      texto: `${contar(mes.documentos, 'factura', 'facturas')} en lo que va del mes.`,
      accion: 'Ver reportes',
      ruta: 'Reportes',
      arte: 'slideSemana',
    });
  }
  return slides;
}

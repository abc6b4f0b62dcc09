/*
 * Holds the rates, the cap and the thresholds of ISSS, AFP and INCAF that the payroll multiplies
 * by. Rates are fractions, not percentages, and come wrapped with their legal basis, so the
 * calculation reads `.valor`. Figures of the same law share one provenance object, and variants
 * spread it and replace what differs. The plain constants and the table at the end record rules
 * that the payroll follows through the way it builds its bases.
 */
import { cifra, documento, type Procedencia } from './procedencia';

export const FUENTE_ISSS_REGL = documento('REGLAMENTOS.pdf');

const LEY_DEL_ISSS: Procedencia = {
  tipoDeActo: 'ley',
  cita: 'Ley del ISSS: el patrono aporta el 7.50 % y el trabajador el 3 % de la remuneración.',
  fuente: documento('Ley-del-ISSS-2019.pdf'),
  vigenteDesde: 'compilación de 2019',
  reVerificarEn: 'Ley del ISSS y sus reformas',
};
/**
 * A fraction: 0.03 on a base of 700 withholds 21.00, and the employer's 0.075 adds 52.50 to the
 * cost without touching the net.
 */
export const ISSS_TASA_EMPLEADO = cifra(0.03, LEY_DEL_ISSS);
export const ISSS_TASA_PATRONO = cifra(0.075, LEY_DEL_ISSS);
/** Dollars a month. */
export const ISSS_TOPE_COTIZABLE = cifra(1000, {
  tipoDeActo: 'acto_administrativo',
  cita: 'Acuerdo del Consejo Directivo del ISSS #2015-0907JUL, del 27 de julio de 2015, citado en el instructivo INS-A-032 (DGCI, octubre de 2015): el salario máximo cotizable pasa de $685.71 a $1,000.00. El Consejo lo fija por el Art. 3 del Reglamento.',
  fuente: documento('ISSS-tope-cotizable-1000.txt'),
  vigenteDesde: 'agosto de 2015',
  reVerificarEn: 'acuerdos del Consejo Directivo, en el sitio del ISSS',
});

const LEY_DE_PENSIONES: Procedencia = {
  tipoDeActo: 'ley',
  cita: 'Art. 16 de la Ley Integral del Sistema de Pensiones: 16 % del ingreso base de cotización, 7.25 % del trabajador y 8.75 % del empleador.',
  fuente: documento('Ley-Integral-del-Sistema-de-Pensiones.pdf'),
  vigenteDesde: 'Art. 16 de la Ley Integral del Sistema de Pensiones',
  reVerificarEn: 'Art. 16 y sus reformas',
};
/**
 * The two AFP rates add up to the 16 % of the citation. On 700 they give 50.75 from the employee
 * and 61.25 from the employer.
 */
export const AFP_TASA_EMPLEADO = cifra(0.0725, LEY_DE_PENSIONES);
export const AFP_TASA_PATRONO = cifra(0.0875, LEY_DE_PENSIONES);
/**
 * In line with calcularNomina, where the AFP base has a floor and no upper limit: 3000 pays
 * 217.50, which is 7.25 % of all of it.
 */
export const AFP_TIENE_TOPE = false;
/**
 * The spread comes first so that the fields below it win; the kind of act and the document are
 * kept from the law.
 */
export const AFP_PISO_IBC: Procedencia = {
  ...LEY_DE_PENSIONES,
  cita: 'Art. 14, inciso segundo, de la Ley Integral del Sistema de Pensiones: la base «no podrá ser inferior al salario mínimo legal mensual en vigencia», salvo aprendices, trabajadores agrícolas, domésticos y casos semejantes, cuyo piso fija la Normativa Técnica del Comité de Normas del BCR.',
  vigenteDesde: 'Art. 14 de la Ley Integral del Sistema de Pensiones',
  reVerificarEn: 'Normativa Técnica del BCR, para los pisos de esos casos',
};

const LEY_DEL_INCAF: Procedencia = {
  tipoDeActo: 'ley',
  cita: 'Ley del Instituto Nacional de Capacitación y Formación, D.L. n.° 893 del 14 de noviembre de 2023, Art. 19 num. 3: 1 % de las planillas mensuales de los patronos privados con diez o más trabajadores; los agropecuarios, hasta un cuarto del 1 % sobre sus trabajadores permanentes y nada por los temporales.',
  fuente: documento('FD709.pdf'),
  vigenteDesde:
    'dada el 14 y sancionada el 27 de noviembre de 2023; rige ocho días después de su publicación en el Diario Oficial (Art. 32) y deroga el D.L. 554 de 1993',
  reVerificarEn: 'D.L. 893, sus reformas y los reglamentos que apruebe el Presidente (Art. 29)',
};
export const INCAF_TASA = cifra(0.01, LEY_DEL_INCAF);
/**
 * Inclusive: with 10 employees a base of 700 costs the employer 7.00, and with 9 it costs nothing.
 */
export const INCAF_MINIMO_EMPLEADOS = 10;
/**
 * A quarter of the general rate. The spread keeps the citation of the law, and the added mark says
 * that who falls under it is still unsettled.
 */
export const INCAF_TASA_AGROPECUARIO = cifra(0.0025, {
  ...LEY_DEL_INCAF,
  pendienteDeFuente: true,
  notaPendiente:
    'La ley respalda la tasa, que es un techo y no una cuota fija. Falta saber qué actividades forman el sector agropecuario (sólo la división 01, o también silvicultura 02 y pesca 03; con eso saldría del código de actividad del negocio) y qué hace permanente o temporal a un trabajador: esta ley y la derogada lo dejan a un reglamento que no se encontró publicado.',
});

/**
 * Which concepts count for each contribution, and why. It has to agree with the sum in
 * calcularNomina, which takes in salary, overtime and vacations and leaves the aguinaldo out. `as
 * const` keeps each flag as a literal true or false for the type checker.
 */
export const COTIZABILIDAD = {
  salarioOrdinario: {
    isss: true,
    afp: true,
    nota: 'Es remuneración por servicios por definición.',
  },
  aguinaldo: {
    isss: false,
    afp: false,
    nota: 'Lo excluyen expresamente el Art. 14 letra b) de la ley de pensiones y el reglamento del ISSS (viáticos, aguinaldos y gratificaciones extraordinarias).',
  },
  vacaciones: {
    isss: true,
    afp: true,
    nota: 'El Art. 14 de la ley de pensiones incluye el período de vacaciones; para el ISSS es parte de la retribución total.',
  },
  horasExtra: {
    isss: true,
    afp: true,
    nota: 'La norma del ISSS nombra la retribución ordinaria o extraordinaria; para la AFP es remuneración por servicios.',
  },
  indemnizacion: {
    isss: false,
    afp: false,
    nota: 'No retribuye servicios: es una prestación fijada por la ley (Art. 14 letra c).',
  },
} as const;
export const RECARGO_VACACION_COTIZA = true;

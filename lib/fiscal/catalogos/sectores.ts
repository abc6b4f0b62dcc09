export type SectorId =
  'general' | 'combustibles' | 'turismo' | 'armas' | 'bebidas_alcoholicas' | 'tabaco';

export interface SectorDeNegocio {
  id: SectorId;
  nombre: string;
  descripcion: string;
  descripcionTributos: string;
  tributosCodigos: readonly string[];
  /** CAT-019 activities typical of the sector. */
  girosCodes: readonly string[];
  /** Who of the sector has to itemise its tributes. */
  rolRequerido: 'none' | 'recaudador' | 'all' | 'productor_importador';
  explicacionLegal: string;
}

export const SECTORES_NEGOCIO: readonly SectorDeNegocio[] = [
  {
    id: 'general',
    nombre: 'General',
    descripcion: 'Negocio general sin tributos especiales',
    descripcionTributos: 'Solo IVA 13% estándar',
    tributosCodigos: [],
    girosCodes: [],
    rolRequerido: 'none',
    explicacionLegal:
      'La mayoría de negocios sólo necesitan IVA 13%. No requieren tributos específicos adicionales.',
  },
  {
    id: 'combustibles',
    nombre: 'Gasolinera / Combustibles',
    descripcion: 'Venta de gasolina regular, superior y diésel',
    descripcionTributos: 'FOVIAL ($0.20/gal) + COTRANS ($0.10/gal)',
    tributosCodigos: ['D1', 'C8'],
    girosCodes: ['47300', '46610', '46612', '46613', '19201'],
    rolRequerido: 'recaudador',
    explicacionLegal:
      'FOVIAL y COTRANS se desglosan en cada factura de combustible. La gasolinera actúa como recaudador.',
  },
  {
    id: 'turismo',
    nombre: 'Hotel / Alojamiento Turístico',
    descripcion: 'Hoteles, hostales y servicios de alojamiento turístico',
    descripcionTributos: 'Contribución turística 5% sobre el alojamiento',
    tributosCodigos: ['59'],
    girosCodes: ['55101', '55102', '55200', '55900'],
    rolRequerido: 'recaudador',
    explicacionLegal:
      'El hotel cobra el 5% al huésped y lo entera al MH mensualmente. Aplica SÓLO al alojamiento; excluye restaurante y spa (Ley de Turismo).',
  },
  {
    id: 'armas',
    nombre: 'Comercio de Armas y Municiones',
    descripcion: 'Venta de armas de fuego, municiones y artículos similares',
    descripcionTributos: 'Ad-valorem 30% sobre el precio de venta',
    tributosCodigos: ['A6'],
    girosCodes: ['25200', '46903', '47736'],
    rolRequerido: 'all',
    explicacionLegal:
      'Todo vendedor autorizado (productor, mayorista y detallista) desglosa el ad-valorem (Ley de Gravámenes sobre Armas de Fuego).',
  },
  {
    id: 'bebidas_alcoholicas',
    nombre: 'Productora/Importadora de Bebidas Alcohólicas',
    descripcion: 'Producción o importación de cerveza, licores, vinos y destilados',
    descripcionTributos: 'Ad-valorem 8% por diferencial de precios (informativo)',
    tributosCodigos: ['C5'],
    girosCodes: ['11012', '11020', '11030', '20114'],
    rolRequerido: 'productor_importador',
    explicacionLegal:
      'Sólo productores e importadores desglosan. Bares, restaurantes y tiendas que VENDEN alcohol no aplican este tributo. El impuesto específico por grado alcohólico no se desglosa en el DTE: va dentro del precio.',
  },
  {
    id: 'tabaco',
    nombre: 'Productora/Importadora de Tabaco',
    descripcion: 'Fabricación o importación de cigarrillos y cigarros',
    descripcionTributos: 'Ad-valorem por diferencial: 39% cigarrillos · 100% cigarros',
    tributosCodigos: ['C6'],
    girosCodes: ['12000'],
    rolRequerido: 'productor_importador',
    explicacionLegal:
      'Sólo productores e importadores desglosan. Tiendas que VENDEN cigarrillos no aplican. Elige C6 para cigarrillos y C7 para cigarros (puros).',
  },
];

type Texto = string | null | undefined;

export const getSector = (id: Texto): SectorDeNegocio | undefined =>
  SECTORES_NEGOCIO.find((sector) => sector.id === id);

/** The sector an economic activity implies, if any. */
export const detectSectorFromGiroCode = (giro: Texto): SectorDeNegocio | null =>
  SECTORES_NEGOCIO.find(({ girosCodes }) => girosCodes.includes(giro ?? '')) ?? null;

export interface JuicioDelSector {
  /** "ninguno" needs no word before saving; the others warn, and the user may save anyway. */
  nivel: 'ninguno' | 'revisar' | 'no_corresponde';
  titulo: string;
  dice: string;
}

/** Whether a sector fits the activity under which the company is registered. */
export function evaluarSector(id: Texto, codigoDeActividad: Texto): JuicioDelSector {
  const sector = getSector(id);
  if (!sector || sector.rolRequerido === 'none') return { nivel: 'ninguno', titulo: '', dice: '' };

  const { nombre, explicacionLegal } = sector;
  const giro = (codigoDeActividad ?? '').trim();
  if (sector.girosCodes.includes(giro)) {
    return {
      nivel: 'ninguno',
      titulo: 'Tu actividad económica coincide',
      dice: `Tu giro inscrito ante Hacienda corresponde a ${nombre}.`,
    };
  }
  if (!giro) {
    return {
      nivel: 'revisar',
      titulo: 'Falta tu actividad económica',
      dice: `Todavía no tienes tu actividad económica (CAT-019) configurada, así que no podemos confirmar que ${nombre} te corresponda. ${explicacionLegal}`,
    };
  }
  if (sector.rolRequerido === 'productor_importador') {
    return {
      nivel: 'no_corresponde',
      titulo: 'Esto es sólo para productores e importadores',
      dice: `Tu actividad económica inscrita (${giro}) no es de producción ni de importación. ${explicacionLegal} Si activás esto sin serlo, vas a cobrarle a tus clientes un tributo que no te toca recaudar. Activalo sólo si Hacienda te tiene inscrito como tal.`,
    };
  }
  return {
    nivel: 'revisar',
    titulo: 'Revisa que sea tu caso',
    dice: `Tu actividad económica inscrita (${giro}) no es la típica de ${nombre}. ${explicacionLegal}`,
  };
}

import type { Empresa } from '@/lib/api/filas';
import { nombreDeAmbiente } from '@/lib/fiscal/ambientes';

export const MODOS_DE_NEGOCIO = [
  {
    id: 'solo_dte',
    perfil: 'solo_dte',
    tipo: null,
    icono: 'recibo',
    title: 'Todo con factura',
    sub: 'Cada venta lleva su propia factura electrónica. Consultorio, servicios profesionales, B2B.',
    forma: 'Solo DTE · sin declaración mensual extra',
  },
  {
    id: 'simplificado',
    perfil: 'simplificada',
    tipo: '02',
    icono: 'bolsa',
    title: 'Ventas pequeñas al contado',
    sub: 'Persona natural, cada venta de $12 o menos y hasta $50,000 al año. Tienda, pupusería, chalet, ventas del día.',
    forma: 'Factura de Venta Simplificada (Art. 107)',
    documento: 'Factura Simplificada',
    formulario: 'F-940',
    version: 'v3',
  },
  {
    id: 'control_interno',
    perfil: 'control_interno',
    tipo: '97',
    icono: 'caja',
    title: 'Sistema de caja autorizado',
    sub: 'Caja o sistema autorizado por Hacienda por resolución: gasolinera, súper, farmacia, máquinas expendedoras.',
    forma: 'Comprobante de Control Interno (Art. 113)',
    documento: 'Comprobante de Control Interno',
    formulario: 'F-941',
    version: 'v2',
  },
] as const;

export type ModoDeNegocio = (typeof MODOS_DE_NEGOCIO)[number];
/** One whose receipts take their numbers from an authorised range. */
export type ModoConRango = Exclude<ModoDeNegocio, { tipo: null }>;

/** How it sells today; none while nobody has said. */
export const modoDeLaEmpresa = (
  empresa: Pick<Empresa, 'fiscal_profile'> | null,
): ModoDeNegocio | null =>
  MODOS_DE_NEGOCIO.find(({ perfil }) => perfil === empresa?.fiscal_profile) ?? null;

interface Visita {
  correo: string;
  empresa: Empresa | null;
  numeracionLista: boolean;
  /** What was saved during this visit. */
  modo: ModoDeNegocio | null;
  conCertificado: boolean;
}

const NUMERACION = {
  heredada: 'sigue desde tu última factura',
  desde_cero: 'empieza en Quintavela',
};

/** The checklist that ends the sign-up journey. */
export function listaDelAlta({ correo, empresa, numeracionLista, modo, conCertificado }: Visita) {
  const fila = (titulo: string, hecho: boolean, detalle: string, siFalta = 'pendiente') => ({
    titulo,
    hecho,
    detalle: hecho ? detalle : siFalta,
  });
  const origen = empresa?.numeracion_origen;
  return [
    fila('Tu cuenta', true, correo),
    fila('Tu negocio', true, empresa?.legal_name ?? ''),
    fila(
      'Hacienda',
      !!empresa?.has_mh_credentials,
      `conectada en ${nombreDeAmbiente(empresa?.mh_environment)}`,
    ),
    fila(
      'Tu numeración',
      numeracionLista || !!empresa?.numeracion_respondida_en,
      origen ? NUMERACION[origen] : 'sigue donde iba',
    ),
    fila('Tu caja', !!modo, modo?.title.toLowerCase() ?? '', 'por configurar'),
    fila('Certificado', conCertificado, 'listo'),
  ];
}

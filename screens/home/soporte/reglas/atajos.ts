import type { Completitud } from '@/stores/useProfileStore';
import type { PropsDeFila } from '@/ui/listas/Fila';

interface Situacion {
  hayEmpresa: boolean;
  /** Null while it is not known. */
  completitud: Pick<Completitud, 'isComplete' | 'hasApiPassword' | 'hasCertificate'> | null;
}

export type DestinoDeAtajo =
  'CompanyInfo' | 'MHCredentials' | 'Ajustes' | 'InvoiceType' | 'MigrationEmail';

interface Atajo extends Pick<PropsDeFila, 'icono' | 'color'> {
  si(situacion: Situacion): boolean;
  titulo: string;
  detalle: string;
  ruta: DestinoDeAtajo;
}

const ATAJOS: Atajo[] = [
  {
    si: (s) => !s.hayEmpresa,
    titulo: 'Empezar',
    detalle: 'Configura tu empresa',
    icono: 'tienda',
    color: 'verde',
    ruta: 'CompanyInfo',
  },
  {
    si: (s) => s.hayEmpresa && !s.completitud?.hasApiPassword,
    titulo: 'Credenciales MH',
    detalle: 'Configura tu API',
    icono: 'llave',
    color: 'amarillo',
    ruta: 'MHCredentials',
  },
  {
    si: (s) => s.hayEmpresa && !s.completitud?.hasCertificate,
    titulo: 'Certificado',
    detalle: 'Sube tu .crt',
    icono: 'escudo',
    color: 'azul',
    ruta: 'Ajustes',
  },
  {
    si: (s) => s.hayEmpresa && !!s.completitud?.isComplete,
    titulo: 'Primera factura',
    detalle: 'Emite tu primer DTE',
    icono: 'documento',
    color: 'verde',
    ruta: 'InvoiceType',
  },
  {
    si: () => true,
    titulo: 'Migración MH',
    detalle: 'Envía solicitud',
    icono: 'correo',
    color: 'violeta',
    ruta: 'MigrationEmail',
  },
];

/** The steps of the set-up that are of use to this business now. */
export const atajosPara = (situacion: Situacion): Atajo[] =>
  ATAJOS.filter(({ si }) => si(situacion));

/** Rows of the backend's shared tables as the app reads them, with the columns it asks for. */

import type { Ambiente } from '../fiscal/ambientes';

export type PasoDeEntrada =
  | 'company_info'
  | 'mh_credentials'
  | 'api_password_saved'
  | 'api_password_skipped'
  | 'completed'
  | 'complete';

export interface Perfil {
  id: string;
  phone: string;
  full_name: string | null;
  avatar_url?: string | null;
  onboarding_completed: boolean;
  onboarding_step: PasoDeEntrada;
  created_at: string;
  updated_at: string;
}

export interface Empresa {
  id: string;
  owner_id: string;
  legal_name: string;
  commercial_name: string | null;
  nit: string;
  nrc: string | null;
  giro: string;
  giro_code: string;
  email: string | null;
  phone: string;
  department: string;
  municipality: string;
  address: string;
  active: boolean;
  created_at: string;
  updated_at: string;
  logo_url: string | null;
  tipo_establecimiento: string;
  cod_establecimiento: string | null;
  cod_punto_venta: string | null;
  cod_establecimiento_mh: string | null;
  cod_punto_venta_mh: string | null;
  mh_username: string | null;
  mh_environment: Ambiente | null;
  mh_api_base_url: string | null;
  department_code: string;
  municipality_code: string;
  distrito_code: string | null;
  distrito_name: string | null;
  pdf_config: Record<string, boolean> | null;
  branding_config: object | null;
  auto_send_email: boolean;
  email_template_config: object | null;
  fiscal_classification: string | null;
  fiscal_profile: string | null;
  fiscal_capabilities: Record<string, boolean> | null;
  sector: string | null;
  wompi_client_id: string | null;
  wompi_configured: boolean;
  wompi_is_productive: boolean;
  catalog_style: string | null;
  bank_name: string | null;
  bank_account_number: string | null;
  bank_account_holder: string | null;
  bank_transfer365_phone: string | null;
  has_mh_credentials: boolean;
  mh_password_encrypted_at: string | null;
  mh_token_expires_at: string | null;
  payments_enabled: boolean;
  cobros_enabled: boolean;
  cobros_terms_accepted_at: string | null;
  numeracion_respondida_en: string | null;
  numeracion_origen: 'heredada' | 'desde_cero' | null;
}

/** A member of a company's team, as the app reads the person's own row. */
export interface Miembro {
  id: string;
  company_id: string;
  full_name: string;
  dui: string | null;
  phone: string | null;
  role: 'owner' | 'supervisor' | 'employee';
  assigned_locations: string[];
  can_cancel_dtes: boolean;
  can_manage_corte: boolean;
  is_active: boolean;
  user_id: string | null;
}

/** A place of the company, as the shared store keeps it; its codes are read where they are needed. */
export interface Lugar {
  id: string;
  company_id: string;
  name: string;
  code: string | null;
  department: string;
  municipality: string;
  address: string;
  is_active: boolean;
  is_main: boolean;
  created_at: string;
}

/** A client of the business. Whoever compares identity numbers takes their digits. */
export interface Cliente {
  id: string;
  company_id: string;
  name: string;
  commercial_name: string | null;
  nit: string | null;
  nrc: string | null;
  cod_actividad: string | null;
  desc_actividad: string | null;
  email: string | null;
  phone: string | null;
  /** Codes of two characters; a longer text is a name from older times, shown as it stands. */
  department: string | null;
  municipality: string | null;
  distrito: string | null;
  address: string | null;
  is_grande_contribuyente: boolean;
  is_favorite: boolean;
  created_at: string;
}

export interface Producto {
  id: string;
  company_id: string;
  name: string;
  /** VAT included. */
  price: number;
  /** Only goods have one; it may be negative. */
  stock: number;
  description: string;
  sku: string;
  is_favorite: boolean;
  image_url: string;
  /** A good or a service. */
  type: 'B' | 'S' | null;
  tax_type: 'GRAVADO' | 'EXENTO' | 'NO_SUJETO' | null;
  category_id: string | null;
  discount_active: boolean;
  discount_percent: number;
  tributos_especificos: { codigo: string }[];
  uni_medida: number;
  /** Only searched; the app writes `sku`. */
  code: string | null;
  barcode: string | null;
  codigo: string | null;
  created_at: string;
  updated_at: string;
}

export interface Categoria {
  id: string;
  company_id: string;
  name: string;
  color: string;
  icon: string;
  sort_order: number;
  created_at: string;
}

export interface Certificado {
  id: string;
  company_id: string;
  subject: string | null;
  issuer: string | null;
  serial_number: string | null;
  valid_from: string | null;
  valid_until: string | null;
  format: string | null;
  is_active: boolean;
  verified: boolean;
  created_at: string;
  updated_at: string;
}

const columnas = <Fila>(...nombres: (keyof Fila & string)[]) => nombres.join(', ');

export const COLUMNAS_PERFIL = columnas<Perfil>(
  'id',
  'phone',
  'full_name',
  'onboarding_completed',
  'onboarding_step',
  'created_at',
  'updated_at',
);

/** Every read of a whole company names these: credentials never reach the device. */
export const COLUMNAS_EMPRESA = columnas<Empresa>(
  'id',
  'owner_id',
  'legal_name',
  'commercial_name',
  'nit',
  'nrc',
  'giro',
  'giro_code',
  'email',
  'phone',
  'department',
  'municipality',
  'address',
  'active',
  'created_at',
  'updated_at',
  'logo_url',
  'tipo_establecimiento',
  'cod_establecimiento',
  'cod_punto_venta',
  'cod_establecimiento_mh',
  'cod_punto_venta_mh',
  'mh_username',
  'mh_environment',
  'mh_api_base_url',
  'department_code',
  'municipality_code',
  'distrito_code',
  'distrito_name',
  'pdf_config',
  'branding_config',
  'auto_send_email',
  'email_template_config',
  'fiscal_classification',
  'fiscal_profile',
  'fiscal_capabilities',
  'sector',
  'wompi_client_id',
  'wompi_configured',
  'wompi_is_productive',
  'catalog_style',
  'bank_name',
  'bank_account_number',
  'bank_account_holder',
  'bank_transfer365_phone',
  'has_mh_credentials',
  'mh_password_encrypted_at',
  'mh_token_expires_at',
  'payments_enabled',
  'cobros_enabled',
  'cobros_terms_accepted_at',
  'numeracion_respondida_en',
  'numeracion_origen',
);

export const COLUMNAS_MIEMBRO = columnas<Miembro>(
  'id',
  'company_id',
  'full_name',
  'dui',
  'phone',
  'role',
  'assigned_locations',
  'can_cancel_dtes',
  'can_manage_corte',
  'is_active',
  'user_id',
);

export const COLUMNAS_LUGAR = columnas<Lugar>(
  'id',
  'company_id',
  'name',
  'code',
  'department',
  'municipality',
  'address',
  'is_active',
  'is_main',
  'created_at',
);

export const COLUMNAS_CERTIFICADO = columnas<Certificado>(
  'id',
  'company_id',
  'subject',
  'issuer',
  'serial_number',
  'valid_from',
  'valid_until',
  'format',
  'is_active',
  'verified',
  'created_at',
  'updated_at',
);

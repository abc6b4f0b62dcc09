/** Rows of the backend's shared tables as the app reads them, with the columns it asks for. */
import type { Database, Relaciones } from './Database';

type Tablas = Database['public']['Tables'];

/** A whole row; a read names its share with `Pick` or `Leida`. */
export type Fila<T extends keyof Relaciones> = Relaciones[T]['Row'];
export type Nueva<T extends keyof Tablas> = Tablas[T]['Insert'];
export type Cambios<T extends keyof Tablas> = Tablas[T]['Update'];

type Nombres<Lista, Vistos = never> = Lista extends `${infer Uno}, ${infer Resto}`
  ? Nombres<Resto, Vistos | Uno>
  : Vistos | Lista;

/** What a read of plain columns answers: `Leida<'dtes', 'id, total'>`. */
export type Leida<T extends keyof Relaciones, Lista extends string> = Pick<
  Fila<T>,
  Nombres<Lista> & keyof Fila<T>
>;

export const COLUMNAS_PERFIL =
  'id, phone, full_name, onboarding_completed, onboarding_step, created_at, updated_at';
export type Perfil = Leida<'profiles', typeof COLUMNAS_PERFIL> &
  Pick<Cambios<'profiles'>, 'avatar_url'>;
export type PasoDeEntrada = Perfil['onboarding_step'];

/** Every read of a whole company names these: credentials never reach the device. */
export const COLUMNAS_EMPRESA =
  'id, owner_id, legal_name, commercial_name, nit, nrc, giro, giro_code, email, phone, department, municipality, address, active, created_at, updated_at, logo_url, tipo_establecimiento, cod_establecimiento, cod_punto_venta, cod_establecimiento_mh, cod_punto_venta_mh, mh_username, mh_environment, mh_api_base_url, department_code, municipality_code, distrito_code, distrito_name, pdf_config, branding_config, auto_send_email, email_template_config, fiscal_classification, fiscal_profile, fiscal_capabilities, sector, wompi_client_id, wompi_configured, wompi_is_productive, catalog_style, bank_name, bank_account_number, bank_account_holder, bank_transfer365_phone, has_mh_credentials, mh_password_encrypted_at, mh_token_expires_at, payments_enabled, cobros_enabled, cobros_terms_accepted_at, numeracion_respondida_en, numeracion_origen';
export type Empresa = Leida<'companies', typeof COLUMNAS_EMPRESA>;

/** A member of a company's team, as the app reads the person's own row. */
export const COLUMNAS_MIEMBRO =
  'id, company_id, full_name, dui, phone, role, assigned_locations, can_cancel_dtes, can_manage_corte, is_active, user_id';
export type Miembro = Leida<'company_users', typeof COLUMNAS_MIEMBRO>;

/** A place of the company, as the shared store keeps it; its codes are read where they are needed. */
export const COLUMNAS_LUGAR =
  'id, company_id, name, code, department, municipality, address, is_active, is_main, created_at';
export type Lugar = Leida<'locations', typeof COLUMNAS_LUGAR>;

export const COLUMNAS_CERTIFICADO =
  'id, company_id, subject, issuer, serial_number, valid_from, valid_until, format, is_active, verified, created_at, updated_at, nit';
export type Certificado = Leida<'certificates', typeof COLUMNAS_CERTIFICADO>;

/**
 * A client of the business. Whoever compares identity numbers takes their digits. Its places are
 * codes of two characters; a longer text is a name from older times, shown as it stands.
 */
export type Cliente = Fila<'clients'>;

/** Its price has the VAT inside. Only goods ("B") have a stock, which may be negative. */
export type Producto = Fila<'products'>;

export type Categoria = Fila<'product_categories'>;

/*
 * Holds the app's route table in three parts keyed by the same names: the parameters a route
 * takes, the loader of its screen's file, and the routes worth fetching after it. pantallas.tsx
 * calls a loader when a route is first opened or preloaded, and follows the third table in its
 * order. A new key in "Rutas" makes the compiler ask for a loader, whereas follow-ups are
 * optional. A route that requests from outside must not interrupt also belongs in the entry set of
 * repartidorDe.ts, which the compiler won't ask for.
 */
import type { EstadoDeVenta } from '@/lib/api/leerVentas';
import type { Cierre } from '@/lib/caja/cierre';
import type { CobroDeMesa } from '@/lib/ventas/cobroDeMesa';
import type { CodigoNuevo } from '@/lib/ventas/codigoDeBarras';
import type { EfectivoRecibido } from '@/lib/ventas/efectivoRecibido';
import type { Borrador } from '@/stores/factura/borrador';

/** The month to open on, "YYYY-MM"; without one, the present. */
type EnUnMes = { mes?: string } | undefined;

/** A sale of the till: its document ends there, with the change to hand back. */
interface DeCaja {
  /**
   * It may be absent or null, so a reader has to cover both before using the amount.
   */
  efectivo?: EfectivoRecibido | null;
  /** Its customer is still there. */
  recienCobrada?: boolean;
}

/** Every route of the app with its parameters. Screens navigate by these names. */
export type Rutas = {
  /**
   * A bare "undefined" means that the route takes no parameters, and a typed caller that passes
   * some fails to compile.
   */
  Splash: undefined;
  Welcome: undefined;
  APICheck: undefined;
  MHSupport: undefined;
  PhoneInput: undefined;
  /**
   * The union with "undefined" lets a caller leave the whole object out, so the screen has to
   * expect no parameters at all and not just a missing "modo".
   */
  CorreoInput: { modo?: 'crear' | 'entrar' } | undefined;
  /**
   * Here the object itself is required although each field in it is optional: a caller passes at
   * least an empty one, and the screen may read from it without a check but can't count on any
   * single field.
   */
  OTPVerify: {
    phoneNumber?: string;
    correo?: string;
    prefillEmail?: string;
    modo?: 'crear' | 'entrar';
  };
  Invitacion: { prefillEmail?: string } | undefined;
  /**
   * "falta" takes one of two names, so a further reason to come back here has to be added to this
   * type first.
   */
  CompanyInfo: { prefillEmail?: string; editMode?: boolean; falta?: 'nrc' | 'email' } | undefined;
  MHCredentials: undefined;
  Home: undefined;
  InvoiceType:
    | {
        /**
         * All of these are optional and the type doesn't exclude combinations, so a caller may
         * send a customer together with an amount.
         */
        clientId?: string;
        /** Dollars that become the document's first line. */
        monto?: number;
        /** A refused sale that goes on under another type, over its money. */
        rehace?: { borrador: Borrador; venta: EstadoDeVenta };
      }
    | undefined;
  ClientInfo: { clientId?: string } | undefined;
  AddItems: undefined;
  ReviewInvoice: { autoEmitir?: boolean; deCaja?: DeCaja } | undefined;
  InvoiceSuccess: {
    /** The newest document of the business when left out. */
    invoiceId?: string;
    /**
     * Optional flags arrive as undefined when left out, which has to read the same as false.
     */
    needsCertificate?: boolean;
    /**
     * Null is accepted beside a missing value here and in the next field, so callers can pass on a
     * nullable value without converting it.
     */
    correoDestino?: string | null;
    avisoDeNumeracion?: string | null;
    deCaja?: DeCaja;
  };
  MisFacturas: undefined;
  Ajustes: undefined;
  /**
   * The id is required, unlike on "InvoiceSuccess", so this route can't be opened without naming a
   * document.
   */
  InvoiceDetail: { invoiceId: string; autoShare?: 'whatsapp' };
  Reportes: undefined;
  Clientes: undefined;
  /**
   * A customer's own screen needs an id, while the form below opens without one as well.
   */
  Cliente: { clientId: string };
  ClienteForm: { clientId?: string; nombre?: string } | undefined;
  CompanyUsers: undefined;
  Contingencia: undefined;
  MigrationEmail: undefined;
  CompanySector: undefined;
  QuintavelaTesmo: { vista?: string } | undefined;
  Catalogo: { highlightProductId?: string; prefillBarcode?: CodigoNuevo } | undefined;
  PuntoDeVenta:
    | {
        /**
         * The fields of this route are independent in the type. It doesn't stop a caller from
         * sending a product's id and a bare code at once, so the screen has to settle which one
         * counts.
         */
        scannedProductId?: string;
        scannedBarcode?: string;
        /**
         * The single literal makes a misspelt value a compile error, which a plain string would
         * let through.
         */
        cobrarCon?: 'link';
        mesaCobro?: CobroDeMesa;
        /** A paid sale that waits on this phone, by its document's id. */
        enEspera?: string;
      }
    | undefined;
  Salon: undefined;
  /**
   * Both fields are required, and "numero" is text: a caller that holds a number has to convert
   * it, 7 to "7".
   */
  Mesa: { tableId: string; numero: string };
  Horarios: undefined;
  Planilla: undefined;
  /**
   * Shares its parameter with "DeclaracionEOE", "ControlInterno" and "LibroZ", so a change to the
   * month's form reaches all four.
   */
  Comisiones: EnUnMes;
  BarcodeScanner: { mode?: 'pos' | 'catalog' } | undefined;
  Soporte: undefined;
  Explorar: undefined;
  CierreDeCaja: { editCierre?: Cierre } | undefined;
  CierresHistorial: undefined;
  /**
   * Takes the whole record and not an id, so whoever navigates here must already hold it.
   * "CierreDeCaja" takes one too, but can open without.
   */
  CierreDetalle: { cierre: Cierre };
  DeclaracionEOE: EnUnMes;
  ModoNegocio: { fromOnboarding?: boolean; numeracion?: 'lista' | 'pendiente' } | undefined;
  ContinuarNumeracion: undefined;
  TuNumeracion: { fromOnboarding?: boolean } | undefined;
  Sesiones: undefined;
  EliminarCuenta: undefined;
  /**
   * The value may be missing at three levels: no parameters, no field, or null. Optional chaining
   * covers them together.
   */
  CuentaEnEliminacion: { seBorraEl?: string | null } | undefined;
  Avisos: undefined;
  /**
   * "canal" and "metodo" are plain strings, so the compiler doesn't catch an unknown value as it
   * does for the literals of "ModoNegocio".
   */
  VentaRapida:
    | { montoInicial?: number; canal?: string; metodo?: string; enEspera?: string }
    | undefined;
  ConectaWompi: { reconectar?: boolean } | undefined;
  MetodoCobros: undefined;
  LinksDePago: { abrir?: string } | undefined;
  ControlInterno: EnUnMes;
  CapturarCorteZ: undefined;
  LibroZ: EnUnMes;
  Firma: undefined;
  MiNegocio: undefined;
};

// biome-ignore lint/suspicious/noExplicitAny: each screen takes the props of its own route.
type Cargador = () => Promise<{ default: React.ComponentType<any> }>;

/** Each screen's file is loaded when its route is first opened. */
export const PANTALLAS: Record<keyof Rutas, Cargador> = {
  // The screens are named exports, while the loader in pantallas.tsx reads "default", so each
  // entry wraps its own: "SplashScreen" is handed on as "default". The paths are written out
  // because the bundler has to find them as literals when it splits the app into files.
  Splash: () =>
    import('@/screens/arranque/SplashScreen').then((m) => ({ default: m.SplashScreen })),
  Welcome: () => import('@/screens/auth/WelcomeScreen').then((m) => ({ default: m.WelcomeScreen })),
  APICheck: () =>
    import('@/screens/auth/APICheckScreen').then((m) => ({ default: m.APICheckScreen })),
  MHSupport: () =>
    import('@/screens/auth/MHSupportScreen').then((m) => ({ default: m.MHSupportScreen })),
  PhoneInput: () =>
    import('@/screens/auth/PhoneInputScreen').then((m) => ({ default: m.PhoneInputScreen })),
  CorreoInput: () =>
    import('@/screens/auth/CorreoInputScreen').then((m) => ({ default: m.CorreoInputScreen })),
  OTPVerify: () =>
    import('@/screens/auth/OTPVerifyScreen').then((m) => ({ default: m.OTPVerifyScreen })),
  Invitacion: () =>
    import('@/screens/auth/InvitacionScreen').then((m) => ({ default: m.InvitacionScreen })),
  CompanyInfo: () =>
    import('@/screens/setup/CompanyInfoScreen').then((m) => ({ default: m.CompanyInfoScreen })),
  MHCredentials: () =>
    import('@/screens/setup/MHCredentialsScreen').then((m) => ({ default: m.MHCredentialsScreen })),
  // repartidorDe.ts compares with this very name before it delivers a kept wish, so a rename has
  // to reach that file too.
  Home: () => import('@/screens/home/HomeScreen').then((m) => ({ default: m.HomeScreen })),
  InvoiceType: () =>
    import('@/screens/invoice/InvoiceTypeScreen').then((m) => ({ default: m.InvoiceTypeScreen })),
  ClientInfo: () =>
    import('@/screens/invoice/ClientInfoScreen').then((m) => ({ default: m.ClientInfoScreen })),
  AddItems: () =>
    import('@/screens/invoice/AddItemsScreen').then((m) => ({ default: m.AddItemsScreen })),
  ReviewInvoice: () =>
    import('@/screens/invoice/ReviewInvoiceScreen').then((m) => ({
      default: m.ReviewInvoiceScreen,
    })),
  InvoiceSuccess: () =>
    import('@/screens/documents/InvoiceSuccessScreen').then((m) => ({
      default: m.InvoiceSuccessScreen,
    })),
  MisFacturas: () =>
    import('@/screens/documents/MisFacturasScreen').then((m) => ({ default: m.MisFacturasScreen })),
  Ajustes: () => import('@/screens/home/AjustesScreen').then((m) => ({ default: m.AjustesScreen })),
  InvoiceDetail: () =>
    import('@/screens/documents/InvoiceDetailScreen').then((m) => ({
      default: m.InvoiceDetailScreen,
    })),
  Reportes: () =>
    import('@/screens/home/ReportesScreen').then((m) => ({ default: m.ReportesScreen })),
  Clientes: () =>
    import('@/screens/clients/ClientesScreen').then((m) => ({ default: m.ClientesScreen })),
  Cliente: () =>
    import('@/screens/clients/ClienteScreen').then((m) => ({ default: m.ClienteScreen })),
  ClienteForm: () =>
    import('@/screens/clients/ClienteFormScreen').then((m) => ({ default: m.ClienteFormScreen })),
  CompanyUsers: () =>
    import('@/screens/team/CompanyUsersScreen').then((m) => ({ default: m.CompanyUsersScreen })),
  // Route and file names differ here, singular against plural, which is one more reason why a path
  // can't be put together from the route's name.
  Contingencia: () =>
    import('@/screens/documents/ContingenciasScreen').then((m) => ({
      default: m.ContingenciasScreen,
    })),
  MigrationEmail: () =>
    import('@/screens/setup/MigrationEmailScreen').then((m) => ({
      default: m.MigrationEmailScreen,
    })),
  CompanySector: () =>
    import('@/screens/setup/CompanySectorScreen').then((m) => ({ default: m.CompanySectorScreen })),
  QuintavelaTesmo: () =>
    import('@/screens/team/QuintavelaTesmoScreen').then((m) => ({
      default: m.QuintavelaTesmoScreen,
    })),
  Catalogo: () =>
    import('@/screens/catalogue/CatalogoScreen').then((m) => ({ default: m.CatalogoScreen })),
  PuntoDeVenta: () =>
    import('@/screens/pos/PuntoDeVentaScreen').then((m) => ({ default: m.PuntoDeVentaScreen })),
  Salon: () => import('@/screens/restaurant/SalonScreen').then((m) => ({ default: m.SalonScreen })),
  Mesa: () => import('@/screens/restaurant/MesaScreen').then((m) => ({ default: m.MesaScreen })),
  Horarios: () =>
    import('@/screens/team/HorariosScreen').then((m) => ({ default: m.HorariosScreen })),
  Planilla: () =>
    import('@/screens/team/PlanillaScreen').then((m) => ({ default: m.PlanillaScreen })),
  Comisiones: () =>
    import('@/screens/team/ComisionesScreen').then((m) => ({ default: m.ComisionesScreen })),
  // One scanner serves both the till and the catalogue; the route's "mode" tells them apart, not a
  // second file.
  BarcodeScanner: () =>
    import('@/screens/pos/BarcodeScannerScreen').then((m) => ({ default: m.BarcodeScannerScreen })),
  Soporte: () => import('@/screens/home/SoporteScreen').then((m) => ({ default: m.SoporteScreen })),
  Explorar: () =>
    import('@/screens/home/ExplorarScreen').then((m) => ({ default: m.ExplorarScreen })),
  CierreDeCaja: () =>
    import('@/screens/cash/CierreDeCajaScreen').then((m) => ({ default: m.CierreDeCajaScreen })),
  CierresHistorial: () =>
    import('@/screens/cash/CierresHistorialScreen').then((m) => ({
      default: m.CierresHistorialScreen,
    })),
  CierreDetalle: () =>
    import('@/screens/cash/CierreDetalleScreen').then((m) => ({ default: m.CierreDetalleScreen })),
  DeclaracionEOE: () =>
    import('@/screens/cash/DeclaracionEOEScreen').then((m) => ({
      default: m.DeclaracionEOEScreen,
    })),
  ModoNegocio: () =>
    import('@/screens/setup/ModoNegocioScreen').then((m) => ({ default: m.ModoNegocioScreen })),
  ContinuarNumeracion: () =>
    import('@/screens/setup/ContinuarNumeracionScreen').then((m) => ({
      default: m.ContinuarNumeracionScreen,
    })),
  TuNumeracion: () =>
    import('@/screens/setup/TuNumeracionScreen').then((m) => ({ default: m.TuNumeracionScreen })),
  // Can be opened by a notice from outside, as "Avisos", "Horarios" and "Home" can, and then gets
  // no parameters. A route on that list must therefore work without them.
  Sesiones: () =>
    import('@/screens/auth/SesionesScreen').then((m) => ({ default: m.SesionesScreen })),
  EliminarCuenta: () =>
    import('@/screens/auth/EliminarCuentaScreen').then((m) => ({
      default: m.EliminarCuentaScreen,
    })),
  CuentaEnEliminacion: () =>
    import('@/screens/auth/CuentaEnEliminacionScreen').then((m) => ({
      default: m.CuentaEnEliminacionScreen,
    })),
  Avisos: () => import('@/screens/auth/AvisosScreen').then((m) => ({ default: m.AvisosScreen })),
  VentaRapida: () =>
    import('@/screens/pos/VentaRapidaScreen').then((m) => ({ default: m.VentaRapidaScreen })),
  ConectaWompi: () =>
    import('@/screens/pos/ConectaWompiScreen').then((m) => ({ default: m.ConectaWompiScreen })),
  MetodoCobros: () =>
    import('@/screens/pos/MetodoCobrosScreen').then((m) => ({ default: m.MetodoCobrosScreen })),
  LinksDePago: () =>
    import('@/screens/pos/LinksDePagoScreen').then((m) => ({ default: m.LinksDePagoScreen })),
  ControlInterno: () =>
    import('@/screens/cash/ControlInternoScreen').then((m) => ({
      default: m.ControlInternoScreen,
    })),
  CapturarCorteZ: () =>
    import('@/screens/cash/CapturarCorteZScreen').then((m) => ({
      default: m.CapturarCorteZScreen,
    })),
  LibroZ: () => import('@/screens/cash/LibroZScreen').then((m) => ({ default: m.LibroZScreen })),
  Firma: () => import('@/screens/setup/FirmaScreen').then((m) => ({ default: m.FirmaScreen })),
  MiNegocio: () =>
    import('@/screens/setup/MiNegocioScreen').then((m) => ({ default: m.MiNegocioScreen })),
};

/** What people usually open next: loaded beforehand, so that it shows without a wait. */
export const SIGUIENTES: Partial<Record<keyof Rutas, (keyof Rutas)[]>> = {
  Splash: ['Welcome', 'Home'],
  Welcome: ['CorreoInput', 'OTPVerify', 'PhoneInput', 'APICheck'],
  CorreoInput: ['OTPVerify', 'Home', 'CompanyInfo'],
  PhoneInput: ['OTPVerify', 'Home', 'CompanyInfo'],
  OTPVerify: ['Home', 'CompanyInfo'],
  Invitacion: ['Home', 'CompanyInfo'],
  CompanyInfo: ['ModoNegocio', 'MHCredentials'],
  MHCredentials: ['TuNumeracion', 'Firma', 'Home'],
  Home: [
    'InvoiceType',
    'PuntoDeVenta',
    'VentaRapida',
    'MisFacturas',
    'QuintavelaTesmo',
    'Ajustes',
    'Contingencia',
    'Clientes',
    'Catalogo',
    'InvoiceDetail',
  ],
  InvoiceType: ['ClientInfo', 'AddItems', 'ReviewInvoice', 'InvoiceSuccess'],
  PuntoDeVenta: ['ReviewInvoice', 'InvoiceSuccess', 'BarcodeScanner'],
  MisFacturas: ['InvoiceDetail'],
  Clientes: ['Cliente', 'ClienteForm'],
  Salon: ['Mesa'],
  CierreDeCaja: ['CierresHistorial', 'CierreDetalle'],
};

/**
 * Makes these routes the default for React Navigation's own hooks and types, so that a wrong name
 * or parameter fails to compile without each caller naming "Rutas".
 */
declare global {
  namespace ReactNavigation {
    // It has to be an interface, since only interfaces merge with the library's empty declaration
    // of the same name. The body stays empty because everything comes from "Rutas".
    interface RootParamList extends Rutas {}
  }
}

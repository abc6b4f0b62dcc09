import type { ComponentProps } from 'react';
import type { Fila, Slide } from '@/ui';

export type DestinoDeExplorar =
  | 'APICheck'
  | 'Ajustes'
  | 'BarcodeScanner'
  | 'Catalogo'
  | 'Clientes'
  | 'Comisiones'
  | 'CompanyUsers'
  | 'Contingencia'
  | 'Horarios'
  | 'InvoiceType'
  | 'MisFacturas'
  | 'Planilla'
  | 'PuntoDeVenta'
  | 'QuintavelaTesmo'
  | 'Reportes';

interface Destacada extends Omit<ComponentProps<typeof Slide>, 'accion'> {
  accion: string;
  ruta: DestinoDeExplorar;
}

interface Tarjeta extends Pick<ComponentProps<typeof Fila>, 'icono' | 'color'> {
  title: string;
  description: string;
  ruta: DestinoDeExplorar;
  /** The dashboard's view to open. */
  vista?: 'caja';
}

export const DESTACADAS: Destacada[] = [
  {
    color: 'verde',
    etiqueta: 'Primeros pasos',
    titulo: 'Emite un DTE en',
    enfasis: '30 segundos',
    texto: 'Elige el tipo, agrega items y envía.',
    accion: 'Crear factura',
    ruta: 'InvoiceType',
    arte: 'tileFacturas',
  },
  {
    color: 'violeta',
    etiqueta: 'Clientes',
    titulo: 'Factura a tus clientes',
    enfasis: 'de siempre',
    texto: 'Guárdalos una vez y listo.',
    accion: 'Ver clientes',
    ruta: 'Clientes',
    arte: 'tileClientes',
  },
  {
    color: 'naranja',
    etiqueta: 'Catálogo',
    titulo: 'Tu inventario,',
    enfasis: 'en tiempo real',
    texto: 'Con alerta cuando algo se acaba.',
    accion: 'Ver catálogo',
    ruta: 'Catalogo',
    arte: 'tileCatalogo',
  },
  {
    color: 'ambar',
    etiqueta: 'Contingencia',
    titulo: 'Si Hacienda falla,',
    enfasis: 'sigue vendiendo',
    texto: 'Lo que emitas se transmite cuando vuelve.',
    accion: 'Cómo funciona',
    ruta: 'Contingencia',
    arte: 'slideContingencia',
  },
  {
    color: 'turquesa',
    etiqueta: 'Tu equipo',
    titulo: 'Horarios, comisiones y',
    enfasis: 'planilla',
    texto: 'Con ISSS, AFP y renta al día.',
    accion: 'Ver equipo',
    ruta: 'CompanyUsers',
  },
  {
    color: 'rosa',
    etiqueta: 'Reportes',
    titulo: 'Tu IVA y tus anexos,',
    enfasis: 'armados solos',
    texto: 'Los libros del mes, para tu contador.',
    accion: 'Ver reportes',
    ruta: 'Reportes',
    arte: 'tileReportes',
  },
];

export const CATEGORIAS: { key: string; label: string; tarjetas: Tarjeta[] }[] = [
  {
    key: 'inicio',
    label: 'Para empezar',
    tarjetas: [
      {
        title: 'Crea tu primera factura',
        icono: 'documento',
        color: 'verde',
        ruta: 'InvoiceType',
        description:
          'Un DTE en menos de 30 segundos: eliges el tipo, agregas los items y lo envías.',
      },
      {
        title: 'Configura credenciales MH',
        icono: 'llave',
        color: 'azul',
        ruta: 'APICheck',
        description: 'Conecta tu certificado y tu contraseña de la API para transmitir a Hacienda.',
      },
      {
        title: 'Agrega tu primer cliente',
        icono: 'persona',
        color: 'violeta',
        ruta: 'Clientes',
        description: 'Guarda a tus clientes frecuentes y factúrales más rápido.',
      },
      {
        title: 'Personaliza tu empresa',
        icono: 'ajustes',
        color: 'amarillo',
        ruta: 'Ajustes',
        description: 'Tu logo, tus datos fiscales y cómo se ven tus facturas.',
      },
    ],
  },
  {
    key: 'facturacion',
    label: 'Facturación',
    tarjetas: [
      {
        title: 'Factura Consumidor Final',
        icono: 'documento',
        color: 'verde',
        ruta: 'InvoiceType',
        description: 'DTE tipo 01 — para ventas a consumidores finales.',
      },
      {
        title: 'Crédito Fiscal CCF',
        icono: 'documento',
        color: 'azul',
        ruta: 'InvoiceType',
        description: 'DTE tipo 03 — para ventas entre contribuyentes, con crédito fiscal.',
      },
      {
        title: 'Nota de Crédito',
        icono: 'documento',
        color: 'rojo',
        ruta: 'InvoiceType',
        description: 'DTE tipo 05 — rebaja todo o parte de un Crédito fiscal ya emitido.',
      },
      {
        title: 'Nota de Débito',
        icono: 'documento',
        color: 'amarillo',
        ruta: 'InvoiceType',
        description: 'DTE tipo 06 — agrega montos a un Crédito fiscal ya emitido.',
      },
      {
        title: 'Comprobante Retención',
        icono: 'porcentaje',
        color: 'violeta',
        ruta: 'InvoiceType',
        description:
          'DTE tipo 07 — la retención de IVA de grandes contribuyentes y agentes de retención.',
      },
      {
        title: 'Factura Exportación',
        icono: 'globo',
        color: 'cian',
        ruta: 'InvoiceType',
        description: 'DTE tipo 11 — para ventas de bienes o servicios al exterior.',
      },
      {
        title: 'Sujeto Excluido',
        icono: 'persona',
        color: 'gris',
        ruta: 'InvoiceType',
        description: 'DTE tipo 14 — para compras a personas que no son contribuyentes.',
      },
      {
        title: 'Contingencia',
        icono: 'contingencia',
        color: 'rojo',
        ruta: 'Contingencia',
        description:
          'Las facturas que entregaste sin conexión con Hacienda. Se transmiten cuando vuelve.',
      },
      {
        title: 'Historial de facturas',
        icono: 'libro',
        color: 'verde',
        ruta: 'MisFacturas',
        description: 'Busca y filtra lo que has emitido, y descarga el PDF de cada documento.',
      },
    ],
  },
  {
    key: 'reportes',
    label: 'Reportes',
    tarjetas: [
      {
        title: 'Dashboard de ventas',
        icono: 'barras',
        color: 'azul',
        ruta: 'Reportes',
        description: 'Tus ventas por día, semana y mes, en gráficas.',
      },
      {
        title: 'Reportes por período',
        icono: 'tendencia',
        color: 'violeta',
        ruta: 'Reportes',
        description:
          'Cuánto vendiste en la semana, el mes, el trimestre o el año, y cómo te pagaron.',
      },
      {
        title: 'Análisis por cliente',
        icono: 'persona',
        color: 'verde',
        ruta: 'Reportes',
        description: 'Quiénes son tus mejores clientes y cuánto te compran.',
      },
    ],
  },
  {
    key: 'tesmo',
    label: 'Tesmo',
    tarjetas: [
      {
        title: 'Control de equipo',
        icono: 'equipo',
        color: 'verde',
        ruta: 'QuintavelaTesmo',
        description: 'Quién está trabajando ahora y cuántas horas lleva, en vivo.',
      },
      {
        title: 'Corte de caja',
        icono: 'caja',
        color: 'amarillo',
        ruta: 'QuintavelaTesmo',
        vista: 'caja',
        description: 'Los totales del día, por forma de pago y por empleado.',
      },
      {
        title: 'Horarios y turnos',
        icono: 'calendario',
        color: 'azul',
        ruta: 'Horarios',
        description: 'El horario semanal de cada empleado.',
      },
      {
        title: 'Planilla',
        icono: 'planilla',
        color: 'violeta',
        ruta: 'Planilla',
        description: 'La planilla del mes, con los descuentos de ISSS, AFP y renta.',
      },
      {
        title: 'Comisiones',
        icono: 'porcentaje',
        color: 'turquesa',
        ruta: 'Comisiones',
        description: 'Lo que gana cada empleado por sus ventas.',
      },
    ],
  },
  {
    key: 'pos',
    label: 'Punto de Venta',
    tarjetas: [
      {
        title: 'Punto de Venta',
        icono: 'caja',
        color: 'verde',
        ruta: 'PuntoDeVenta',
        description: 'Busca el producto o escanea su código, y cobra al momento.',
      },
      {
        title: 'Catálogo de productos',
        icono: 'paquete',
        color: 'azul',
        ruta: 'Catalogo',
        description: 'Tus productos, con su precio, su código, sus impuestos y su categoría.',
      },
      {
        title: 'Escáner de barras',
        icono: 'escanear',
        color: 'amarillo',
        ruta: 'BarcodeScanner',
        description: 'Escanea códigos de barras para agregar productos al instante.',
      },
    ],
  },
  {
    key: 'equipo',
    label: 'Equipo',
    tarjetas: [
      {
        title: 'Empleados',
        icono: 'equipo',
        color: 'violeta',
        ruta: 'CompanyUsers',
        description: 'Tu gente, con su rol, sus permisos y su lugar de trabajo.',
      },
      {
        title: 'Clientes guardados',
        icono: 'persona',
        color: 'verde',
        ruta: 'Clientes',
        description: 'Tu agenda de clientes, para facturarles rápido una y otra vez.',
      },
    ],
  },
];

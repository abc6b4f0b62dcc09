import { CORREO_DE_HACIENDA, PORTAL_DE_HACIENDA, WEB_HOST } from '@/lib/config';
import type { PropsDeFila } from '@/ui/listas/Fila';

export interface GrupoDePreguntas extends Pick<PropsDeFila, 'icono' | 'color'> {
  title: string;
  items: { q: string; a: string }[];
}

/** Names in «…» are the app's own buttons and rows: whoever renames one changes it here too. */
export const PREGUNTAS: GrupoDePreguntas[] = [
  {
    title: 'Ministerio de Hacienda',
    icono: 'banco',
    color: 'azul',
    items: [
      {
        q: '¿Qué es un DTE?',
        a: 'Un Documento Tributario Electrónico: tu factura, como un archivo que va firmado a Hacienda. Vale cuando Hacienda le pone su sello. El PDF que le das a tu cliente es su versión para leer.',
      },
      {
        q: '¿Qué es el Sistema de Transmisión?',
        a: 'La vía por la que Hacienda recibe los DTE desde un programa como Quintavela. Es distinto del Sistema de Facturación, donde los escribes uno por uno en la página de Hacienda. Para usar Quintavela tu usuario tiene que estar en el de Transmisión.',
      },
      {
        q: 'Ya facturo en el sistema del MH. ¿Cómo me paso?',
        a: `Se pide con un correo formal a ${CORREO_DE_HACIENDA}. Toca «Migración MH», aquí en el centro de soporte: llenas tus datos y te lo dejamos escrito para que lo mandes. Hacienda suele responder en 3 a 5 días hábiles.`,
      },
      {
        q: '¿Qué credenciales necesito?',
        a: `Tres: tu NIT, la contraseña de la API y tu certificado de firma. Las dos últimas se crean en ${PORTAL_DE_HACIENDA}. La contraseña de la API no es la que usas para entrar a ese portal; el dueño la guarda en Ajustes → «Credenciales del MH».`,
      },
    ],
  },
  {
    title: 'Usando Quintavela',
    icono: 'aparato',
    color: 'verde',
    items: [
      {
        q: '¿Cómo emito una factura?',
        a: 'En Inicio toca «Crear factura». Son cuatro pasos: eliges el tipo, dices para quién es, agregas lo que vendiste y revisas. Al emitirla se firma, va a Hacienda y vuelve con su sello; desde ahí la mandas por WhatsApp o por correo.',
      },
      {
        q: '¿Qué tipos de documento puedo emitir?',
        a: 'Los once DTE: Factura, Crédito fiscal, Nota de crédito, Nota de débito, Nota de remisión, Sujeto excluido, Exportación, Retención, Liquidación, Documento contable y Donación. Los últimos cuatro dependen de lo que haga tu negocio: el dueño los habilita en Ajustes, tocando el nombre del negocio.',
      },
      {
        q: '¿Cómo anulo una factura?',
        a: 'Ábrela en «Mis facturas» y toca «Anular esta factura». Puede hacerlo el dueño, o quien tenga el permiso. Sólo se anula lo que Hacienda aceptó y dentro de su plazo: por lo general tres meses para una Factura, y hasta el décimo día hábil del mes siguiente para un Crédito fiscal. No se deshace.',
      },
      {
        q: '¿Puedo facturar sin internet?',
        a: 'No: para numerar y firmar, tu teléfono necesita conexión. Si quien falla es Hacienda, sigues vendiendo en contingencia: el documento se firma y se entrega sin sello. Cuando Hacienda vuelva, sale solo y tus ventas vuelven a sellarse al momento. Si la contingencia la activaste tú, termínala en la pestaña «Contingencia» con «Finalizar y transmitir»: tienes 72 horas.',
      },
    ],
  },
  {
    title: 'Certificado digital',
    icono: 'llave',
    color: 'amarillo',
    items: [
      {
        q: '¿Dónde consigo mi certificado?',
        a: `Lo generas y lo descargas en el portal de Hacienda, ${PORTAL_DE_HACIENDA}. Es un archivo .crt. Hay uno para pruebas y otro para producción: usa el del ambiente en que vas a facturar.`,
      },
      {
        q: '¿Cómo subo mi certificado?',
        a: `Lo sube el dueño, desde la computadora donde tiene el archivo: abre ${WEB_HOST}/certificado, entra con tu correo, elige el .crt y confirma con el código que te llega. En Ajustes → «Credenciales del MH» → «Tu firma» ves si ya está activo y, mientras falte, te mandas ese enlace.`,
      },
      {
        q: 'Mi certificado venció. ¿Qué hago?',
        a: 'Genera uno nuevo en el portal de Hacienda y súbelo igual que el primero. Mientras tanto no se puede firmar nada nuevo; lo que ya tiene sello sigue valiendo. Te avisamos por correo un mes antes de que venza.',
      },
    ],
  },
  {
    title: 'Empleados y permisos',
    icono: 'equipo',
    color: 'turquesa',
    items: [
      {
        q: '¿Cómo agrego a un empleado?',
        a: 'El dueño abre la pestaña «Tesmo», toca «Ver equipo» y luego el botón + de arriba. Escribe su nombre y su correo. Esa persona abre Quintavela, entra con el código que le llega a ese correo y toca «Sí, unirme al equipo». No necesita contraseña.',
      },
      {
        q: '¿Qué puede hacer un empleado?',
        a: 'Vender, cobrar, emitir documentos, llevar clientes y catálogo, y marcar su entrada y su salida. Anula sólo si le activas «Puede anular documentos». Un supervisor además corrige cierres de caja, declara el mes y arma horarios (Ajustes → «Explorar Quintavela» → «Tesmo» → «Horarios y turnos»). Los datos del negocio, las credenciales, el equipo y la planilla son sólo del dueño.',
      },
    ],
  },
  {
    title: 'Problemas comunes',
    icono: 'alerta',
    color: 'rojo',
    items: [
      {
        q: 'Hacienda rechazó mi documento',
        a: 'En «Mis facturas» elige «Rechazadas» y ábrelo: ahí dice qué objetó Hacienda, y el botón de abajo te lleva a corregirlo o a mandarlo otra vez. No crees otro por la misma venta: se corrige ese mismo DTE.',
      },
      {
        q: 'No puedo entrar a mi cuenta',
        a: 'El código llega a tu correo, también si entras con tu número: busca en el correo no deseado. Vence en 10 minutos y sirve una sola vez; si pediste varios, usa el último. Tras varios intentos hay que esperar un rato antes de «Reenviar código».',
      },
      {
        q: 'La app no sincroniza',
        a: 'Revisa tu internet y desliza hacia abajo en Inicio (en el navegador, recarga la página). Los documentos que esperan su sello se reintentan solos cada 15 minutos, con la app abierta. Si hay una contingencia activa, puedes mandarlos ya: abre la pestaña «Contingencia» y toca «Finalizar y transmitir».',
      },
    ],
  },
];

/** Shorter texts are no search yet. */
export const esBusqueda = (texto: string): boolean => texto.trim().length >= 2;

/** Each group with its questions that hold the text, in the question or in the answer. */
export function buscarPreguntas(texto: string): GrupoDePreguntas[] {
  if (!esBusqueda(texto)) return PREGUNTAS;
  const buscado = texto.trim().toLowerCase();
  return PREGUNTAS.map((grupo) => ({
    ...grupo,
    items: grupo.items.filter(({ q, a }) => [q, a].some((t) => t.toLowerCase().includes(buscado))),
  })).filter(({ items }) => items.length > 0);
}

/** Plain pages: a title and its paragraphs; one that begins with "# " is a heading. */
export const TEXTOS: Record<string, { titulo: string; texto: string }> = {
  '/terminos': {
    titulo: 'Términos del servicio',
    texto: `
# Qué hace Quintavela
Prepara, firma y envía tus documentos tributarios electrónicos al Ministerio de Hacienda, y lleva contigo las ventas, los cobros, la caja y el equipo de tu negocio.
# Lo que te toca a ti
Los datos de cada documento los escribes tú, y tú respondes por ellos ante Hacienda. Cuida tu certificado, tu clave de Hacienda y el correo con el que entras: quien los tenga puede emitir a nombre de tu negocio.
# Cobros con tarjeta
Los procesa Wompi con tu propia cuenta. La tarifa de Quintavela por cada cobro se muestra antes de que la aceptes.
# Dejar de usarlo
Puedes eliminar tu cuenta desde la app cuando quieras. Tienes 30 días para arrepentirte. Descarga antes tus documentos: la ley te pide conservarlos.`,
  },
  '/privacidad': {
    titulo: 'Política de privacidad',
    texto: `
# Qué guardamos
Tu correo y teléfono para que puedas entrar; los datos de tu negocio, tus clientes, tus productos y tu equipo; los documentos que emites y sus cobros; y desde qué aparatos se entró a tu cuenta.
# Para qué
Para emitir tus documentos y mostrarte tus números. No vendemos tus datos ni los usamos para anuncios.
# Quién más los recibe
El Ministerio de Hacienda recibe cada documento que emites. Wompi recibe lo necesario para cada cobro con tarjeta. Tu cliente recibe su propio documento.
# Cómo se protegen
Tu clave de Hacienda, tu firma y las llaves de cobro se guardan cifradas. Cada negocio ve sólo lo suyo, y puedes cerrar cualquier sesión desde la app.
# Borrarlos
Al eliminar tu cuenta, todo se borra 30 días después. Sólo queda el último número que usó tu negocio, para que nunca se repita.`,
  },
};

/* global AJUSTES, $, pedir, ir, decir, salir, alEntrarElDueno */
const MESES_A_LA_VISTA = 36;
const selector = $('#mes select');
const dinero = new Intl.NumberFormat('en-US', { minimumFractionDigits: 2 });
/**
 * Which of the two sets of tables is on screen, `libros` or `anexos`; the server chooses the first
 * by the page asked for.
 */
let { vista } = AJUSTES;
let empresa = null;
/**
 * The month's answer, with the tables of both views, so switching between them asks for nothing.
 * Null while a month is loading or after it failed.
 */
let leido = null;

/**
 * Sets properties and not attributes, hence `className` and `onclick`. Children given as strings
 * become text nodes, so names from the data are never read as markup.
 */
function el(nombre, propiedades, ...hijos) {
  const elemento = Object.assign(document.createElement(nombre), propiedades);
  elemento.append(...hijos);
  return elemento;
}

/**
 * The clock is moved six hours back and then read with the UTC getters, which gives El Salvador's
 * date in any browser: at 03:00 UTC on the first of a month it is still the month before.
 */
const hoy = new Date(Date.now() - 6 * 3_600_000);
for (let atras = 0; atras < MESES_A_LA_VISTA; atras++) {
  // A negative month rolls into the year before: in January, one month back is month -1, which is
  // December.
  const mes = new Date(Date.UTC(hoy.getUTCFullYear(), hoy.getUTCMonth() - atras));
  const nombre = mes.toLocaleDateString('es-SV', {
    month: 'long',
    year: 'numeric',
    timeZone: 'UTC',
  });
  selector.append(el('option', { value: mes.toISOString().slice(0, 7) }, nombre));
}

function descargar({ titulo, csv }) {
  const href = URL.createObjectURL(new Blob([csv], { type: 'text/csv;charset=utf-8' }));
  el('a', { href, download: `${titulo} ${selector.value}.csv` }).click();
  // The address is released a minute later, because the download may still be reading it when
  // `click` returns.
  setTimeout(() => URL.revokeObjectURL(href), 60_000);
}

function dibujarTabla(tabla) {
  const { titulo, columnas, filas, totales } = tabla;
  // Serves for headings, rows and totals, so each list must follow the order of `columnas`. Cells
  // of money columns align right, headings included; other texts over 20 characters get `largo`,
  // which lets them wrap on paper.
  const fila = (etiqueta, valores, className = '') =>
    el(
      'tr',
      { className },
      ...valores.map((valor, i) =>
        el(
          etiqueta,
          { className: columnas[i].deDinero ? 'dinero' : valor.length > 20 ? 'largo' : '' },
          typeof valor === 'number' ? dinero.format(valor) : valor,
        ),
      ),
    );
  const cabeza = el('header', {}, el('h2', {}, titulo));
  if (!filas.length)
    return el(
      'section',
      { className: 'tabla' },
      cabeza,
      el('p', {}, 'Sin movimientos en este mes.'),
    );
  cabeza.append(
    el('button', { ariaLabel: `${titulo}: descargar CSV`, onclick: () => descargar(tabla) }, 'CSV'),
  );
  const cuerpo = el('tbody', {});
  for (const valores of filas) cuerpo.append(fila('td', valores));
  // A first total that is empty or missing means that the table has no row of totals.
  if (totales[0]) cuerpo.append(fila('td', totales, 'totales'));
  const titulos = el(
    'thead',
    {},
    fila(
      'th',
      columnas.map((columna) => columna.titulo),
    ),
  );
  return el(
    'section',
    { className: 'tabla' },
    cabeza,
    el('div', { tabIndex: 0 }, el('table', {}, titulos, cuerpo)),
  );
}

/**
 * Redraws everything from `vista` and `leido`. The address, title and pressed button change even
 * without data; the sheets are then left as they are, so a loading or error message survives a
 * change of view.
 */
function dibujar() {
  const { ruta, titulo } = AJUSTES.vistas[vista];
  history.replaceState(null, '', ruta);
  document.title = `${titulo} ${selector.value}`;
  $('h1').textContent = titulo;
  for (const boton of document.querySelectorAll('[data-ver]'))
    boton.ariaPressed = boton.dataset.ver === vista;
  if (!leido) return;
  const { nombre, nit, nrc, debito, credito, remanente, ...negocio } = leido.negocio;
  // With a debit of 1300, a credit of 800 and 100 carried over, 400 are to be paid. With a debit
  // of 500 the result is -400, shown as 400 in favour; zero also counts as in favour.
  const saldo = debito - credito - remanente;
  const cifras = [
    ['Débito fiscal', debito],
    ['Crédito fiscal', credito],
    ...(remanente ? [['Remanente anterior', remanente]] : []),
    [saldo > 0 ? 'IVA a pagar' : 'A favor', Math.abs(saldo)],
  ];
  // Each entry is either a text or something falsy, which is filtered out before drawing.
  const avisos = [
    negocio.retenido > 0 &&
      `Tus grandes contribuyentes ya te retuvieron $${dinero.format(negocio.retenido)} de IVA: tu declaración los resta.`,
    negocio.dePruebas &&
      'Son documentos del ambiente de pruebas: sólo se declaran las Facturas Simplificadas.',
    negocio.sinSello > 0 &&
      `Documentos de este mes que aún esperan su sello y no están aquí: ${negocio.sinSello}.`,
    negocio.conCajaRegistradora &&
      'Las ventas de tu caja registradora no están aquí: están en tu Libro Z.',
  ];
  $('#hojas').replaceChildren(
    el(
      'div',
      { className: 'negocio' },
      el('b', {}, nombre),
      `NIT ${nit}${nrc ? ` · NRC ${nrc}` : ''} · ${selector.selectedOptions[0].text}`,
    ),
    el(
      'dl',
      {},
      ...cifras.map(([que, cuanto]) =>
        el(
          'div',
          {},
          el('dt', {}, que),
          el('dd', {}, `$${dinero.format(Math.round(cuanto * 100) / 100)}`),
        ),
      ),
    ),
    ...avisos.filter(Boolean).map((aviso) => el('p', { className: 'ojo' }, aviso)),
    el(
      'p',
      {},
      'Estos archivos son para tu contador: no están listos para subirlos al portal de Hacienda. Las facturas de tus proveedores no pasan por Quintavela: tu contador debe agregarlas.',
    ),
    ...leido[vista].map(dibujarTabla),
  );
}

async function cargar() {
  const mes = selector.value;
  // Forgotten before asking, so that a change of view meanwhile does not draw the old month under
  // the new title.
  leido = null;
  $('#hojas').replaceChildren(el('p', {}, 'Armando el mes…'));
  const respuesta = await pedir('/functions/v1/libros-de-iva', {
    companyId: empresa.id,
    mes,
  }).catch(({ message }) => ({ error: message }));
  // Another month was chosen while this one was on its way: its answer is dropped, and the later
  // call draws its own.
  if (mes !== selector.value) return;
  if (respuesta.estado === 401) {
    ir('correo');
    return decir('Tu sesión terminó. Entra otra vez.');
  }
  if (respuesta.success) leido = respuesta;
  else
    $('#hojas').replaceChildren(
      el('p', { className: 'ojo', role: 'alert' }, respuesta.error ?? 'No se pudo armar el mes.'),
      el('button', { onclick: cargar }, 'Reintentar'),
    );
  // After a failure `leido` is still null, so this updates the title and keeps the message and its
  // retry button.
  dibujar();
}

alEntrarElDueno('Los libros los ve el dueño, con su propio correo.', (negocio) => {
  empresa = negocio;
  ir('mes');
  cargar();
});
selector.addEventListener('change', cargar);
for (const boton of document.querySelectorAll('[data-ver]'))
  boton.addEventListener('click', () => {
    vista = boton.dataset.ver;
    dibujar();
  });
$('#imprimir').addEventListener('click', () => print());
$('#salir').addEventListener('click', async () => {
  await salir();
  // Reloading also clears the figures from the page and its memory, and starts again at the
  // sign-in.
  location.reload();
});

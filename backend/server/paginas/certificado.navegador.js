/* global $, pedir, ir, decir, poner, salir, alEnviar, alEntrarElDueno, SIN_CONEXION */
let certificado = '';

// Runs once the code is accepted and the business found; its name and NIT head the step where the
// file is chosen.
alEntrarElDueno('La firma la sube el dueño, con su propio correo.', (negocio) => {
  poner('nombre', negocio.legal_name);
  poner('nit', negocio.nit);
  ir('archivo');
});

/**
 * Both a chosen file and a test certificate end up here. The password is emptied and hidden again
 * because it belonged to the file before; `subir` shows it if the server asks.
 */
function tomar(texto, nombre) {
  certificado = texto;
  poner('archivo', nombre);
  $('.archivo').classList.add('lleno');
  $('[data-clave]').hidden = true;
  $('#archivo').elements.clave.value = '';
  $('#archivo button').disabled = false;
  decir('');
}
const casilla = $('#archivo').elements.archivo;
casilla.addEventListener('change', async () => {
  const [archivo] = casilla.files;
  // Closing the file dialog without choosing leaves the list empty, and the certificate taken
  // before stays.
  if (archivo) tomar(await archivo.text(), archivo.name);
});
// These only paint the border. The invisible file input covers the whole box, so the browser
// itself takes the dropped file and fires `change`.
for (const [evento, encima] of [
  ['dragover', true],
  ['dragleave', false],
  ['drop', false],
])
  $('.archivo').addEventListener(evento, () => $('.archivo').classList.toggle('encima', encima));

// The button is absent when the page is drawn with `ajustes.real`, hence the `?.`.
$('#prueba')?.addEventListener('click', async () => {
  const cuerpo = { nit: $('[data-nit]').textContent, nombre: $('[data-nombre]').textContent };
  const respuesta = await fetch('/simulador/certificado', {
    method: 'POST',
    body: JSON.stringify(cuerpo),
  }).catch(() => null);
  if (respuesta?.ok) tomar(await respuesta.text(), 'Certificado de prueba, vale un año');
  else decir((await respuesta?.json().catch(() => null))?.error ?? SIN_CONEXION);
});

/**
 * Called twice with the same file and password: first without `codigo`, which JSON then leaves
 * out, and again with the code that the owner types.
 */
async function subir(codigo) {
  const respuesta = await pedir('/functions/v1/subir-certificado', {
    archivo: certificado,
    clave: $('#archivo').elements.clave.value,
    codigo,
  });
  // Comes before the throw, so that the password field is already open when the error is read.
  if (respuesta.faltaClave) {
    $('[data-clave]').hidden = false;
    $('#archivo').elements.clave.focus();
  }
  if (respuesta.error) throw new Error(respuesta.error);
  return respuesta;
}

alEnviar('#archivo', async () => {
  await subir();
  $('#confirmar').reset();
  ir('confirmar');
});

alEnviar('#confirmar', async (datos) => {
  const { validoHasta } = await subir(datos.get('codigo'));
  poner('hasta', new Date(validoHasta).toLocaleDateString('es-SV', { dateStyle: 'long' }));
  await salir();
  ir('listo');
});

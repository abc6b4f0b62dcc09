/* global AJUSTES */
// biome-ignore-all lint/correctness/noUnusedVariables: the page's own script follows this one.
const SIN_CONEXION = 'No hay conexión. Revisa tu internet e inténtalo de nuevo.';
const $ = (selector) => document.querySelector(selector);
const decir = (texto) => {
  $('#error').textContent = texto ?? '';
};
/**
 * One value may have several places, as the mail address has in two forms; all of them are filled,
 * as plain text and not as markup.
 */
const poner = (dato, texto) => {
  for (const lugar of document.querySelectorAll(`[data-${dato}]`)) lugar.textContent = texto;
};

let correo = '';
/**
 * What `/auth/v1/verify` answered. While it is null, `pedir` sends the public key in place of the
 * access token.
 */
let sesion = null;

/**
 * Shows one view by its `id` and hides the rest. With `data-vista` 2, steps 0 and 1 are marked as
 * done and step 2 as current; the two sign-in forms share step 0. It clears the error, so a
 * message must be set after calling it.
 */
function ir(vista) {
  decir('');
  for (const una of document.querySelectorAll('[data-vista]')) una.hidden = una.id !== vista;
  const actual = Number($(`#${vista}`).dataset.vista);
  document.querySelectorAll('.pasos li').forEach((paso, i) => {
    paso.classList.toggle('hecho', i < actual);
    paso.toggleAttribute('aria-current', i === actual);
  });
  // What went wrong is read before the button is pressed again.
  $(`form#${vista} button:not([type])`)?.before($('#error'));
  // Views without a field to type in give the focus to their heading, so that a screen reader
  // announces the change.
  $(`#${vista} :is(input:not([type=file]), h2)`)?.focus();
}

/**
 * Sends a POST when there is a body and a GET otherwise. It throws only when the network fails: an
 * HTTP error comes back like any answer, with its code in `estado`, for the caller to check. A
 * list is wrapped as `filas`, and a body that is not JSON counts as empty. `keepalive` lets the
 * logout finish after the page is gone.
 */
async function pedir(camino, cuerpo) {
  const respuesta = await fetch(camino, {
    method: cuerpo ? 'POST' : 'GET',
    body: cuerpo && JSON.stringify(cuerpo),
    keepalive: camino.includes('logout'),
    headers: {
      apikey: AJUSTES.clave,
      authorization: `Bearer ${sesion?.access_token ?? AJUSTES.clave}`,
      'content-type': 'application/json',
    },
  }).catch(() => {
    throw new Error(SIN_CONEXION);
  });
  const leido = await respuesta.json().catch(() => ({}));
  return { estado: respuesta.status, ...(Array.isArray(leido) ? { filas: leido } : leido) };
}

/** One press at a time, and every failure is told. */
const alEnviar = (id, hacer) =>
  $(id).addEventListener('submit', async (evento) => {
    evento.preventDefault();
    const boton = $(`${id} button`);
    if (boton.disabled) return;
    boton.disabled = true;
    decir('');
    try {
      await hacer(new FormData(evento.target));
    } catch (error) {
      decir(error.message);
      // Leaves a refused code selected, so that typing replaces it.
      $(`${id} input.codigo`)?.select();
    } finally {
      boton.disabled = false;
    }
  });

alEnviar('#correo', async (datos) => {
  // Kept outside the handler because the code is verified in the next form, which does not ask for
  // the address again.
  correo = datos.get('correo').trim().toLowerCase();
  const { estado } = await pedir('/auth/v1/otp', {
    email: correo,
    gotrue_meta_security: { captcha_token: AJUSTES.fichaHumana },
  });
  if (estado === 429) throw new Error('Ya te mandamos varios códigos. Espera unos minutos.');
  if (estado !== 200) throw new Error('No pudimos mandar el código. Revisa el correo.');
  poner('correo', correo);
  $('#entrada').reset();
  ir('entrada');
});

/** `seguir` gets the business of whoever signed in; `siNoEsDueno` says whose the page is. */
const alEntrarElDueno = (siNoEsDueno, seguir) =>
  alEnviar('#entrada', async (datos) => {
    const entrada = await pedir('/auth/v1/verify', {
      type: 'email',
      email: correo,
      token: datos.get('codigo'),
    });
    if (!entrada.access_token)
      throw new Error('Ese código no es correcto o ya venció. Puedes pedir otro.');
    sesion = entrada;
    const { filas } = await pedir(
      `/rest/v1/companies?select=id,legal_name,nit&owner_id=eq.${sesion.user.id}`,
    );
    // An error answer has no `filas` and is treated like having no business.
    const negocio = filas?.[0];
    if (!negocio) {
      // The order matters: leaving needs the session's token, and `ir` wipes the error, so the
      // message is thrown last and `alEnviar` shows it afterwards.
      await salir();
      ir('correo');
      throw new Error(`Con ese correo no hay un negocio a tu nombre. ${siNoEsDueno}`);
    }
    seguir(negocio);
  });

/** The session served this page alone, perhaps on somebody else's computer. */
async function salir() {
  // The empty object makes it a POST. The session is dropped here even if the server cannot be
  // reached, but after the call, which carries its token.
  await pedir('/auth/v1/logout?scope=local', {}).catch(() => {});
  sesion = null;
}

addEventListener('pagehide', () => sesion && salir());

for (const boton of document.querySelectorAll('[data-ir]'))
  boton.addEventListener('click', () => ir(boton.dataset.ir));
ir('correo');

/* global AJUSTES */
(() => {
  const PASO = { correo: 0, entrada: 0, archivo: 1, confirmar: 2, listo: 3 };
  const SIN_CONEXION = 'No hay conexión. Revisa tu internet e inténtalo de nuevo.';
  const $ = (selector) => document.querySelector(selector);
  const decir = (texto) => {
    $('#error').textContent = texto ?? '';
  };
  const poner = (dato, texto) => {
    for (const lugar of document.querySelectorAll(`[data-${dato}]`)) lugar.textContent = texto;
  };

  let correo = '';
  let sesion = null;
  let certificado = '';

  function ir(vista) {
    decir('');
    for (const id of Object.keys(PASO)) $(`#${id}`).hidden = id !== vista;
    document.querySelectorAll('.pasos li').forEach((paso, i) => {
      paso.classList.toggle('hecho', i < PASO[vista]);
      paso.toggleAttribute('aria-current', i === PASO[vista]);
    });
    // What went wrong is read before the button is pressed again.
    $(`#${vista} button:not([type])`)?.before($('#error'));
    $(`#${vista} :is(input:not([type=file]), h2)`)?.focus();
  }

  async function pedir(camino, cuerpo) {
    const respuesta = await fetch(camino, {
      method: cuerpo ? 'POST' : 'GET',
      body: cuerpo && JSON.stringify(cuerpo),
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
        $(`${id} input.codigo`)?.select();
      } finally {
        boton.disabled = false;
      }
    });

  alEnviar('#correo', async (datos) => {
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
      `/rest/v1/companies?select=legal_name,nit&owner_id=eq.${sesion.user.id}`,
    );
    const negocio = filas?.[0];
    if (!negocio) {
      await salir();
      ir('correo');
      throw new Error(
        'Con ese correo no hay un negocio a tu nombre. La firma la sube el dueño, con su propio correo.',
      );
    }
    poner('nombre', negocio.legal_name);
    poner('nit', negocio.nit);
    ir('archivo');
  });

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
    if (archivo) tomar(await archivo.text(), archivo.name);
  });
  for (const [evento, encima] of [
    ['dragover', true],
    ['dragleave', false],
    ['drop', false],
  ])
    $('.archivo').addEventListener(evento, () => $('.archivo').classList.toggle('encima', encima));

  $('#prueba')?.addEventListener('click', async () => {
    const cuerpo = { nit: $('[data-nit]').textContent, nombre: $('[data-nombre]').textContent };
    const respuesta = await fetch('/simulador/certificado', {
      method: 'POST',
      body: JSON.stringify(cuerpo),
    }).catch(() => null);
    if (respuesta?.ok) tomar(await respuesta.text(), 'Certificado de prueba, vale un año');
    else decir((await respuesta?.json().catch(() => null))?.error ?? SIN_CONEXION);
  });

  async function subir(codigo) {
    const respuesta = await pedir('/functions/v1/subir-certificado', {
      archivo: certificado,
      clave: $('#archivo').elements.clave.value,
      codigo,
    });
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

  /** The session served this page alone, perhaps on somebody else's computer. */
  async function salir() {
    await pedir('/auth/v1/logout?scope=local', {}).catch(() => {});
    sesion = null;
  }

  for (const boton of document.querySelectorAll('[data-ir]'))
    boton.addEventListener('click', () => ir(boton.dataset.ir));
  ir('correo');
})();

import { type Context, Hono } from 'hono';
import { html, raw } from 'hono/html';
import { jsonDelDte, nombreDeArchivo } from '@/backend/functions/_comun/documentos/archivosDelDte';
import { enLaImprenta } from '@/backend/functions/_comun/documentos/enLaImprenta';
import {
  BorradorIncompleto,
  leerDtes,
  representarDte,
} from '@/backend/functions/_comun/documentos/leerDte';
import { leerFsv, pdfDeFsv } from '@/backend/functions/_comun/documentos/leerFsv';
import { rutaDelLogo } from '@/backend/functions/_comun/documentos/logoDe';
import { pdfDeFila } from '@/backend/functions/_comun/documentos/pdfDeFila';
import { entornoActual } from '@/backend/functions/_comun/entorno';
import type {
  Aviso,
  Columna,
  Dato,
  Representacion,
  Suma,
  Tabla,
} from '@/backend/functions/_comun/representacion/Representacion';
import {
  numeroDeFsv,
  representarFsv,
} from '@/backend/functions/_comun/representacion/representarFsv';
import type { Contexto } from '../contexto';
import { type Html, pagina } from './pagina';

/** What stands behind a token, whichever of both kinds it is. */
interface Recibo {
  representacion: Representacion;
  logo: string | null;
  nombre: string;
  pdf: () => Promise<Uint8Array>;
  json: Uint8Array | null;
}

/** From here, whatever host the stored address names. */
function logoPublico(fila: Parameters<typeof rutaDelLogo>[0]): string | null {
  const ruta = rutaDelLogo(fila);
  return ruta && `/storage/v1/object/public/profile-images/${ruta}`;
}

async function reciboDe(token: string): Promise<Recibo | null> {
  const [dte] = await leerDtes('d.token = $1', [token]);
  if (dte)
    return {
      representacion: await representarDte(dte),
      logo: logoPublico(dte),
      nombre: nombreDeArchivo(dte),
      pdf: async () => (await pdfDeFila(dte)).bytes,
      json: jsonDelDte(dte),
    };
  const fsv = await leerFsv({ token });
  if (!fsv) return null;
  const { correlativo, serie, fecha_sv, total, anulado_at, documento } = fsv;
  return {
    representacion: representarFsv(fsv),
    logo: logoPublico(fsv),
    nombre: `Factura-Simplificada-${numeroDeFsv(fsv)}`,
    pdf: () => pdfDeFsv(fsv),
    json: new TextEncoder().encode(
      JSON.stringify({
        correlativo,
        serie,
        fecha: fecha_sv,
        total,
        anulada: anulado_at,
        documento,
      }),
    ),
  };
}

const ESTILO = raw(`<style>
  header { text-align: center; padding: 14px 0 22px; }
  header img { max-width: 132px; max-height: 76px; border-radius: 14px; display: block;
    margin: 0 auto 12px; }
  header h1 { font-size: 22px; margin: 0; }
  header p { margin: 2px 0 0; font-size: 15px; }
  .papel { background: linear-gradient(#f6faf7, #e4ece7); color: #0b1410; border-radius: 22px;
    padding: 22px 20px 20px; box-shadow: 0 30px 40px -18px rgba(0,0,0,.55);
    font-variant-numeric: tabular-nums; }
  .papel p { color: #4d5c54; margin: 0; }
  .total { font-size: 42px; font-weight: 600; letter-spacing: -.035em; line-height: 1.1;
    margin: 0 0 2px; }
  .estado { display: flex; gap: 10px; align-items: flex-start; margin: 16px 0 0; padding: 11px 13px;
    border-radius: 14px; background: rgba(22,163,74,.11); font-size: 14px; line-height: 1.4; }
  .estado b { display: block; color: #0e6b31; }
  .estado.mal { background: rgba(185,28,28,.1); } .estado.mal b { color: #a41919; }
  .estado.espera { background: rgba(180,110,10,.13); } .estado.espera b { color: #845006; }
  .lineas { list-style: none; margin: 18px 0 0; padding: 0; }
  .lineas li, .sumas div { display: flex; gap: 14px; justify-content: space-between; }
  .lineas li { padding: 10px 0; border-top: 1px solid rgba(11,20,16,.12); }
  .lineas span { min-width: 0; overflow-wrap: anywhere; }
  .lineas small { display: block; color: #5a6961; font-size: 13px; }
  .lineas b, .sumas dd { white-space: nowrap; }
  .sumas { margin: 0; padding: 12px 0 0; border-top: 1px dashed rgba(11,20,16,.3); font-size: 14px; }
  .sumas div { padding: 3px 0; color: #4d5c54; }
  .sumas dd, .datos dd { margin: 0; }
  .acciones { display: grid; gap: 10px; grid-template-columns: 1fr 1fr; margin: 18px 0 0; }
  .acciones .boton:first-child { grid-column: 1 / -1; }
  .acciones .boton:only-of-type, .acciones .boton:nth-child(2):last-child { grid-column: 1 / -1; }
  details { margin: 18px 0 0; border-top: 1px solid rgba(255,255,255,.1); }
  details + details { margin: 0; }
  details:last-of-type { border-bottom: 1px solid rgba(255,255,255,.1); }
  summary { padding: 14px 0; font-weight: 600; cursor: pointer; list-style: none; display: flex;
    justify-content: space-between; }
  summary::after { content: '+'; color: #a7a7a7; font-weight: 400; font-size: 20px; line-height: 1; }
  details[open] summary::after { content: '–'; }
  summary::-webkit-details-marker { display: none; }
  .datos { margin: 0 0 16px; font-size: 14px; }
  .datos dt { color: #a7a7a7; } .datos dd { overflow-wrap: anywhere; margin-bottom: 8px; }
</style>`);

const CLASE: Record<Aviso['clase'], string> = {
  borrador: 'espera',
  rechazado: 'mal',
  sinSello: 'espera',
  anulado: 'mal',
};

const VIGENTE = {
  titulo: 'Recibido por Hacienda',
  texto: 'Es un documento tributario válido y lleva su sello de recepción.',
};

function estado({ aviso, dePrueba, consulta }: Representacion): Html | '' {
  const emitido = aviso?.clase !== 'borrador';
  const pruebas =
    dePrueba && emitido && 'Se emitió en el ambiente de pruebas: no tiene validez tributaria.';
  if (aviso)
    return html`<div class="estado ${CLASE[aviso.clase]}"><div><b>${aviso.titulo}</b>${aviso.texto}${pruebas && html`<br>${pruebas}`}</div></div>`;
  if (pruebas)
    return html`<div class="estado espera"><div><b>Documento de prueba</b>${pruebas}</div></div>`;
  return consulta
    ? html`<div class="estado"><div><b>${VIGENTE.titulo}</b>${VIGENTE.texto}</div></div>`
    : '';
}

const esNada = (valor: string) => valor === '' || valor === '0.00';

/** A table's row told in two lines: what it is and what it comes to, then how that came about. */
function renglon({ columnas, pie }: Tabla, fila: string[]): Html {
  const celdas = fila.map((valor, i) => ({ ...columnas[i]!, valor, suma: !!pie?.[i] }));
  const valorDe = (que: Columna['que']) => celdas.find((celda) => celda.que === que)?.valor;
  const titulo =
    celdas.find(({ que }) => que === 'asunto') ??
    celdas.find(({ clase }) => clase === 'descripcion')!;
  const cifras = celdas.filter(({ clase, valor }) => clase === 'cifra' && !esNada(valor));
  const importe = cifras.findLast(({ suma }) => suma) ?? cifras.at(-1);
  const cantidad = valorDe('cantidad');
  const resto = celdas
    .filter((celda) => celda !== titulo && celda !== importe && !celda.que && !esNada(celda.valor))
    .map((celda) => `${celda.titulo} ${celda.valor}`);
  const detalle = [...(cantidad ? [`${cantidad} × ${valorDe('precio')}`] : []), ...resto];
  return html`<li><span>${titulo.valor}<small>${detalle.join(' · ')}</small></span><b>${importe?.valor}</b></li>`;
}

/** Every amount, and of what they come to on the way only what the reader hasn't seen. */
const sumasQueCuentan = ({ sumas, total }: Representacion): Suma[] =>
  sumas.filter(({ esCero, esParcial, valor }, i) => {
    const yaSeLeyo = [total, ...sumas.slice(0, i)].some((otra) => otra.valor === valor);
    return !esCero && !(esParcial && yaSeLeyo);
  });

const lista = (datos: Dato[]) =>
  html`<dl class="datos">${datos.map(({ nombre, valor }) => html`<dt>${nombre}</dt><dd>${valor}</dd>`)}</dl>`;

function paginaDelRecibo(token: string, { representacion, logo, json }: Recibo): Html {
  const { titulo, marca, total, detalle, notas, identificacion, emisor, receptor, consulta } =
    representacion;
  const secciones = representacion.secciones.filter(({ renglones }) => renglones.length);
  return pagina(
    `${titulo} de ${marca}`,
    html`
    <section class="papel">
      <p>${total.nombre}</p>
      <div class="total">$${total.valor}</div>
      <p>${identificacion.find(({ nombre }) => nombre.startsWith('Fecha'))?.valor}</p>
      ${estado(representacion)}
      <ul class="lineas">${detalle.filas.map((fila) => renglon(detalle, fila))}</ul>
      <dl class="sumas">${sumasQueCuentan(representacion).map(({ nombre, valor }) => html`<div><dt>${nombre}</dt><dd>${valor}</dd></div>`)}</dl>
    </section>
    <div class="acciones">
      <a class="boton" href="/r/${token}/pdf" download>Descargar PDF</a>
      ${json && html`<a class="boton suave" href="/r/${token}/json" download>Archivo JSON</a>`}
      ${consulta && html`<a class="boton suave" href="${consulta}" rel="noreferrer">Ver en Hacienda</a>`}
    </div>
    <details><summary>Datos del documento</summary>${lista([...identificacion, ...notas])}</details>
    ${[emisor, receptor].map(
      ({ papel, nombre, datos }) =>
        html`<details><summary>${papel}</summary>${lista([{ nombre: 'Nombre', valor: nombre }, ...datos])}</details>`,
    )}
    ${secciones.map(
      (seccion) =>
        html`<details><summary>${seccion.titulo}</summary>${seccion.renglones.map(lista)}</details>`,
    )}`,
    {
      encabezado: html`${ESTILO}<header>
        ${logo && html`<img src="${logo}" alt="">`}
        <h1>${marca}</h1><p>${titulo}</p></header>`,
    },
  );
}

const noEsta = (c: Context) =>
  c.html(
    pagina(
      'No encontramos ese documento',
      html`<p>Revisa que el enlace esté completo, o pídeselo de nuevo a quien te lo mandó.</p>`,
    ),
    404,
  );

/** Receipts for whoever holds their link, without signing in. Mounted at `/r`. */
export function rutasDeRecibos({ entorno }: Contexto): Hono {
  const rutas = new Hono();
  rutas.use('*', async (c, seguir) => {
    await entornoActual.run(entorno, seguir);
    // The address is the key: it stays between the two who share it.
    c.header('cache-control', 'private, no-store');
    c.header('referrer-policy', 'no-referrer');
    c.header('x-robots-tag', 'noindex');
  });

  const con =
    (mostrar: (c: Context, recibo: Recibo) => Response | Promise<Response>) =>
    async (c: Context) => {
      const token = (c.req.param('token') ?? '').trim().toUpperCase();
      if (!/^[A-Z0-9]+$/.test(token)) return noEsta(c);
      const [de] = await entorno.consulta<{ company_id: string }>(
        `select company_id from public.dtes where token = $1
          union all select company_id from public.fsv_documentos where token = $1`,
        [token],
      );
      if (!de) return noEsta(c);
      try {
        // In a row of their own: whoever holds one link must not hold up what the shop itself prints.
        return await enLaImprenta(`recibos:${de.company_id}`, async () => {
          const recibo = await reciboDe(token);
          return recibo ? mostrar(c, recibo) : noEsta(c);
        });
      } catch (error) {
        if (error instanceof BorradorIncompleto) return noEsta(c);
        throw error;
      }
    };
  const archivo = (c: Context, bytes: Uint8Array, tipo: string, nombre: string, modo: string) =>
    c.body(new Uint8Array(bytes), 200, {
      'content-type': tipo,
      'content-disposition': `${modo}; filename="${nombre}"`,
      'x-content-type-options': 'nosniff',
    });

  rutas.get(
    '/:token',
    con((c, recibo) => c.html(paginaDelRecibo(c.req.param('token')!, recibo))),
  );
  rutas.get(
    '/:token/pdf',
    con(async (c, { pdf, nombre }) =>
      archivo(c, await pdf(), 'application/pdf', `${nombre}.pdf`, 'inline'),
    ),
  );
  rutas.get(
    '/:token/json',
    con((c, { json, nombre }) =>
      json ? archivo(c, json, 'application/json', `${nombre}.json`, 'attachment') : noEsta(c),
    ),
  );
  return rutas;
}

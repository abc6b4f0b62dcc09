/*
 * Builds the page where the owner sees a month's VAT books and annexes, prints them or downloads
 * them. The server sends only the controls and an empty container; the browser script signs the
 * owner in, asks for the month and draws the tables. Both addresses get the same markup and differ
 * in the title and in the view that opens first.
 */
import { readFileSync } from 'node:fs';
import { html, raw } from 'hono/html';
import type { Ajustes } from '../ajustes';
import { conEntradaDelDueno } from './entrada';
import { pagina } from './pagina';

const GUION = readFileSync(new URL('./libros.navegador.js', import.meta.url), 'utf8');

/**
 * The keys tie several places together: the `data-ver` of the buttons, the `vista` that the script
 * starts with and the lists that it reads from the month's answer. `ruta` is the address that the
 * script shows on changing views, so it must be one that serves this page.
 */
export const VISTAS_DEL_CONTADOR = {
  libros: { ruta: '/reportes', titulo: 'Libros de IVA' },
  anexos: { ruta: '/reportes/anexos', titulo: 'Anexos del F-07' },
};

/**
 * The page widens only while `#mes` is visible, so the sign-in keeps its narrow column. On paper
 * the controls disappear, colours turn to black on white and the tables stop scrolling, since what
 * overflows could not be reached there.
 */
const ESTILO = raw(`<style>
  body:has(#mes:not([hidden])) { max-width: 1280px; }
  body:has(#mes:not([hidden])) main { max-width: none; }
  .mandos { display: flex; flex-wrap: wrap; gap: 10px; margin-bottom: 18px; }
  .mandos > *, .tabla button { font: inherit; font-size: 15px; width: auto; padding: 10px 16px; border: 0;
    border-radius: 999px; background: #242424; color: #f5f7f6; }
  .mandos [aria-pressed=true] { background: #f5f7f6; color: #04110a; }
  dl { display: flex; flex-wrap: wrap; gap: 12px 28px; margin: 16px 0; }
  dt { color: #a7a7a7; font-size: 13px; }
  dd { margin: 0; font-size: 22px; font-weight: 600; }
  .ojo { color: #f5c451; }
  .tabla header { display: flex; justify-content: space-between; align-items: center; gap: 12px; margin: 30px 0 10px; }
  .tabla h2 { margin: 0; }
  .tabla button { flex: none; }
  .tabla div { overflow-x: auto; }
  table { width: 100%; border-collapse: collapse; font-size: 12px; font-variant-numeric: tabular-nums; }
  th, td { padding: 6px 8px; text-align: left; border-bottom: 1px solid rgba(128,128,128,.3); }
  th { color: #a7a7a7; font-weight: 400; vertical-align: bottom; }
  td { white-space: nowrap; }
  .dinero { text-align: right; }
  .totales { font-weight: 600; }
  @page { size: letter landscape; margin: 10mm; }
  @media print {
    :root { color-scheme: light; }
    body, body *, .negocio { background: none !important; color: #000 !important; }
    body { display: block; padding: 0; font-size: 11px; }
    .marca, .mandos, .tabla button, footer { display: none !important; }
    .negocio { padding: 0; }
    .tabla header { margin-top: 16px; break-after: avoid; }
    .tabla div { overflow: visible; }
    table { font-size: 8px; }
    th, td { padding: 3px; }
    .largo { white-space: normal; overflow-wrap: anywhere; }
    tr { break-inside: avoid; }
  }
</style>`);

/** The accountant's two pages are one, so that the owner signs in once for both. */
export function paginaDelContador(ajustes: Ajustes, vista: keyof typeof VISTAS_DEL_CONTADOR) {
  // `data-vista` has no number because this page has no list of steps; it is still needed, as `ir`
  // shows and hides by that attribute. The months and the sheets are filled in by the script.
  const mes = html`${ESTILO}
    <section id="mes" data-vista hidden>
      <div class="mandos">
        <select aria-label="Mes"></select>
        <button data-ver="libros">Libros</button>
        <button data-ver="anexos">Anexos</button>
        <button id="imprimir">Imprimir o guardar en PDF</button>
        <button id="salir">Salir</button>
      </div>
      <div id="hojas" aria-live="polite"></div>
    </section>`;
  return pagina(
    VISTAS_DEL_CONTADOR[vista].titulo,
    conEntradaDelDueno(ajustes, mes, GUION, { vista, vistas: VISTAS_DEL_CONTADOR }),
  );
}

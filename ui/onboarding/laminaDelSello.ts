import type { Lamina } from '../dibujo/Dibujo';

/** The brand's Q, 100 × 84 from its top left corner. */
export const LETRA =
  'M10 0H62L84 22V64.5L99.3 79.8A2.45 2.45 0 0 1 97.6 84H10A10 10 0 0 1 0 74V10A10 10 0 0 1 10 0ZM24 20A4 4 0 0 0 20 24V60A4 4 0 0 0 24 64H59.5L45.5 50H64V30L54 20Z';

/** The brand's mark. The view box cuts the disc off at its rim. */
export const SELLO: Lamina = {
  ancho: 184,
  alto: 184,
  xml: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="8 8 184 184">
<defs>
<linearGradient id="sello-cara" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#D9FFE7"/><stop offset="0.13" stop-color="#8CF4B5"/><stop offset="0.38" stop-color="#35C872"/><stop offset="0.72" stop-color="#0E7F41"/><stop offset="0.88" stop-color="#17A055"/><stop offset="1" stop-color="#7BF0AB"/></linearGradient>
<radialGradient id="sello-brillo"><stop offset="0" stop-color="#fff" stop-opacity="0.9"/><stop offset="0.45" stop-color="#fff" stop-opacity="0.45"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient>
<linearGradient id="sello-borde" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#0B5B30" stop-opacity="0.5"/><stop offset="1" stop-color="#032413" stop-opacity="0.85"/></linearGradient>
<linearGradient id="sello-luz" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#fff" stop-opacity="0.7"/><stop offset="0.3" stop-color="#fff" stop-opacity="0"/><stop offset="0.8" stop-color="#A6FFC8" stop-opacity="0"/><stop offset="1" stop-color="#A6FFC8" stop-opacity="0.7"/></linearGradient>
<linearGradient id="sello-letra" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#123021"/><stop offset="0.5" stop-color="#08190F"/><stop offset="1" stop-color="#04110A"/></linearGradient>
<radialGradient id="sello-sombra"><stop offset="0" stop-color="#02180C" stop-opacity="0.6"/><stop offset="0.6" stop-color="#02180C" stop-opacity="0.25"/><stop offset="1" stop-color="#02180C" stop-opacity="0"/></radialGradient>
<linearGradient id="sello-filo" gradientUnits="userSpaceOnUse" x1="6" y1="0" x2="62" y2="0"><stop offset="0" stop-color="#4BE38A" stop-opacity="0"/><stop offset="0.4" stop-color="#4BE38A" stop-opacity="0.8"/><stop offset="1" stop-color="#A6FFC8"/></linearGradient>
</defs>
<circle cx="100" cy="100" r="92" fill="url(#sello-cara)"/>
<ellipse cx="70" cy="46" rx="56" ry="28" transform="rotate(-34 70 46)" fill="url(#sello-brillo)"/>
<circle cx="100" cy="100" r="88.5" fill="none" stroke="url(#sello-luz)" stroke-width="1.5"/>
<circle cx="100" cy="100" r="90.75" fill="none" stroke="url(#sello-borde)" stroke-width="2.5"/>
<ellipse cx="102" cy="144" rx="60" ry="12" fill="url(#sello-sombra)"/>
<g transform="translate(52 58)">
<path fill="url(#sello-letra)" fill-rule="evenodd" d="${LETRA}"/>
<path d="M8 1H62" stroke="url(#sello-filo)" stroke-width="2"/>
<path d="M62 0L84 22V27.5L56.5 0Z" fill="#A6FFC8"/>
</g></svg>`,
};

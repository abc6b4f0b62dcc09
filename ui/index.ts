/*
 * The main kit: every in-app screen draws with it and takes its components from here.
 * (Sign-in and sign-up screens take theirs from `@/ui/onboarding`; never mix the two.)
 *
 *   tokens.ts       palette, colour families, text styles, sizes: `@/ui/tokens`
 *   familia.ts      the five faces; cargarFuentes.ts registers them
 *   movimiento/     reduced motion, native driver or not, loops, entrances
 *   dibujo/         vector elements, the icon and picture renderers, gradients
 *   iconos/ ilustraciones/   the drawings
 *   codigo/         fields for six-digit codes, taken from their own files
 *   marco/          screen frame, texts, headers, tab bar
 *   marcas/ listas/ controles/ acciones/ tarjetas/ progreso/ graficas/ relojes/ papel/ avisos/ hojas/
 *   onboarding/     the sign-up kit with tokens of its own
 *   older/          controls of a few older screens, taken one by one
 *
 * States are `aria-checked`, `aria-disabled`…: browsers ignore `accessibilityState`.
 * `?galeria=` in the address of a development build shows every component in its states.
 */
export { Accion, Acciones } from './acciones/Accion';
export { Opcion, Opciones } from './acciones/Opcion';
export { Teclado } from './acciones/Teclado';
export { Aviso, LineaDeAviso } from './avisos/Aviso';
export { Cargando, NoCargo } from './avisos/Carga';
export { Toast } from './avisos/Toast';
export { useToast } from './avisos/useToast';
export { BorrarBusqueda } from './controles/BorrarBusqueda';
export { Boton, DosBotones, Mitad } from './controles/Boton';
export { BotonCrear } from './controles/BotonCrear';
export { Busca } from './controles/Busca';
export { Campo } from './controles/Campo';
export { Chip, Chips } from './controles/Chip';
export { Contador } from './controles/Contador';
export { Ayuda, Campos, Columna, Dos } from './controles/formulario';
export { Interruptor } from './controles/Interruptor';
export { Casilla, FilaRadio, Radio } from './controles/Radio';
export { Segmento } from './controles/Segmento';
export { toque } from './controles/toque';
export { BarraEstados } from './graficas/BarraEstados';
export { Barras } from './graficas/Barras';
export { Dona } from './graficas/Dona';
export { Horas } from './graficas/Horas';
export { Leyenda } from './graficas/Leyenda';
export { Medidor } from './graficas/Medidor';
export { Stats } from './graficas/Stats';
export { Tendencia } from './graficas/Tendencia';
export { Dialogo } from './hojas/Dialogo';
export { Hoja } from './hojas/Hoja';
export { HojaEnPantalla } from './hojas/HojaEnPantalla';
export { HojaParaElegir } from './hojas/HojaParaElegir';
export { useAltoDelTeclado, useAltoLibre, useTeclado } from './hojas/useTeclado';
export { Icono } from './iconos/Icono';
export { Ilustracion } from './ilustraciones/Ilustracion';
export { Fila } from './listas/Fila';
export { Carta, Grupo, Lista, Raya } from './listas/Grupo';
export { Dato, Renglon } from './listas/lineas';
export { Vacio } from './listas/Vacio';
export { Av } from './marcas/Av';
export { Disco } from './marcas/Disco';
export { Estado } from './marcas/Estado';
export { CodigoDte, EtqPlan } from './marcas/etiquetas';
export { MarcaWhatsApp } from './marcas/MarcaWhatsApp';
export { Pastilla } from './marcas/Pastilla';
export { Vivo } from './marcas/Vivo';
export { BarraDeAbajo } from './marco/BarraDeAbajo';
export { Cab } from './marco/Cab';
export { Cifra } from './marco/Cifra';
export { Cuerpo, Margen, Pantalla, Pie } from './marco/Pantalla';
export { Redondo } from './marco/Redondo';
export { Sec } from './marco/Sec';
export { Bajada, Chico, Em, Fuerte, H1, H2, Sobre, Titular } from './marco/textos';
export { useSenalDeRed } from './marco/useSenalDeRed';
export {
  Papel,
  PapelFuerte,
  PapelRaya,
  PapelRenglon,
  PapelSobre,
  PapelTexto,
} from './papel/Papel';
export { papel } from './papel/tintas';
export { Anillo } from './progreso/Anillo';
export { Etapa, Etapas } from './progreso/Etapa';
export { Giro } from './progreso/Giro';
export { PasoDeLinea } from './progreso/PasoDeLinea';
export { Pasos } from './progreso/Pasos';
export { RelojAnalogico } from './relojes/RelojAnalogico';
export { RelojDigital } from './relojes/RelojDigital';
export { useAhora } from './relojes/useAhora';
export { Carrusel, Puntos } from './tarjetas/Carrusel';
export { CintaCristal, CodigoCristal, Cristal } from './tarjetas/Cristal';
export { Feed } from './tarjetas/Feed';
export { Slide } from './tarjetas/Slide';
export { Tile, Tiles } from './tarjetas/Tile';

/** In a browser the page itself shows the brand until the app draws over it. */
export const retenerSplash = (): void => {};

export function quitarSplash(): void {
  const marca = document.getElementById('marca');
  if (!marca) return;
  marca.id = '';
  marca.style.opacity = '0';
  setTimeout(() => marca.remove(), 700);
}

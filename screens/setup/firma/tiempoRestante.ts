/** How long a certificate is still good, from its whole days: "44 días", "2 meses", "3 años". */
export function tiempoRestante(dias: number): string {
  if (dias <= 0) return 'Vence hoy';
  if (dias < 45) return `${dias} ${dias === 1 ? 'día' : 'días'}`;
  const meses = Math.round(dias / 30);
  return meses < 24 ? `${meses} meses` : `${Math.floor(meses / 12)} años`;
}

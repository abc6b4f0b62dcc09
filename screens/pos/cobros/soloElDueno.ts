const DONDE = 'Ajustes → Método de cobros';

/** What somebody of the team reads where only the owner can switch card charges on. */
export const SOLO_EL_DUENO = {
  /** At the counter, by activation step. */
  titulo: 'Los cobros con tarjeta los activa el dueño',
  tarifa: `Wompi ya está conectado: falta que el dueño acepte la tarifa. Pídele que entre con su cuenta y abra ${DONDE}.`,
  conectar: `Pídele al dueño que entre con su cuenta y conecte Wompi en ${DONDE}. Mientras tanto, cobra en efectivo o registra la tarjeta de tu terminal.`,

  enInicio: `Pídele que entre con su cuenta y la acepte en ${DONDE}.`,
  alConectar: `Pídele que entre con su cuenta y abra ${DONDE}. Cuando lo active, aquí ya vas a poder cobrar con tarjeta.`,
} as const;

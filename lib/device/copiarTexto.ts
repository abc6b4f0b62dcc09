/** Puts a text on the clipboard; throws when the device doesn't let it. */
export async function copiarTexto(texto: string): Promise<void> {
  const { setStringAsync } = await import('expo-clipboard');
  if (!(await setStringAsync(texto))) throw new Error('El portapapeles no respondió.');
}

/**
 * One load at a time. Whatever is asked meanwhile becomes one more load, which never sweeps. The
 * sweep runs beside the read, so charges that it expired take one more load too. `leer` never throws.
 */
export function cargadorDeLinks(leer: () => Promise<void>, barrer: () => Promise<number>) {
  let enCurso = false;
  let otraVez = false;
  return async function cargar(conBarrido: boolean): Promise<void> {
    if (enCurso) {
      otraVez = true;
      return;
    }
    enCurso = true;
    const [vencidos] = await Promise.all([conBarrido ? barrer().catch(() => 0) : 0, leer()]);
    enCurso = false;
    if (!otraVez && !vencidos) return;
    otraVez = false;
    cargar(false);
  };
}

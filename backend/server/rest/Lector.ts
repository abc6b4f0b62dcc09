import { malEscrita } from './errores';

/** A query nested without end would overrun the database's own reader. */
export const HONDURA_MAXIMA = 10;

/** Walks through the text of a query, piece by piece. */
export class Lector {
  private en = 0;
  private hondura = 0;
  constructor(private readonly texto: string) {}

  get terminado() {
    return this.en >= this.texto.length;
  }

  /** Takes the expression here and answers its groups, or null. */
  tomar(forma: RegExp): RegExpExecArray | null {
    const fija = new RegExp(forma.source, `${forma.flags.replace('g', '')}y`);
    fija.lastIndex = this.en;
    const hallado = fija.exec(this.texto);
    if (hallado) this.en = fija.lastIndex;
    return hallado;
  }

  toma(signo: string): boolean {
    if (!this.texto.startsWith(signo, this.en)) return false;
    this.en += signo.length;
    return true;
  }

  exige(signo: string): void {
    if (!this.toma(signo)) throw this.falta(`«${signo}»`);
  }

  /** Text in double quotes, where a backslash keeps the next character as it is. */
  entreComillas(): string | null {
    const hallado = this.tomar(/"([^"\\]*(?:\\.[^"\\]*)*)"/s);
    return hallado && hallado[1]!.replace(/\\(.)/gs, '$1');
  }

  nombre(): string {
    const nombre = this.entreComillas() ?? this.tomar(/[\p{L}\p{N}_$ ]+/u)?.[0].trim();
    if (!nombre) throw this.falta('un nombre');
    return nombre;
  }

  /** What stands between parentheses, separated by commas. */
  lista<T>(leer: () => T): T[] {
    const partes: T[] = [];
    this.exige('(');
    if (this.toma(')')) return partes;
    if (++this.hondura > HONDURA_MAXIMA) throw malEscrita('Hay demasiados paréntesis anidados.');
    do partes.push(leer());
    while (this.toma(','));
    this.exige(')');
    this.hondura--;
    return partes;
  }

  resto(): string {
    const resto = this.texto.slice(this.en);
    this.en = this.texto.length;
    return resto;
  }

  fin(): void {
    if (!this.terminado) throw this.falta('el final');
  }

  falta(que: string) {
    return malEscrita(`Se esperaba ${que} en la posición ${this.en + 1} de «${this.texto}».`);
  }
}

/**
 * The "User-Agent" of the app's requests. The lists of open sessions read maker, model, system and
 * installation back from it, so its separators and its suffix are a wire format.
 */
export interface Aparato {
  version?: unknown;
  fabricante?: unknown;
  modelo?: unknown;
  sistema?: unknown;
  versionDelSistema?: unknown;
  /** Runs inside the generic development host instead of its own build. */
  enDesarrollo?: boolean;
}

export const FORMA_DE_INSTALACION = /^[a-z0-9]{16,40}$/;

const enTexto = (valor: unknown) =>
  typeof valor === 'number' ? String(valor) : typeof valor === 'string' ? valor : '';

function limpiar(valor: unknown, largo: number) {
  const limpio = enTexto(valor)
    .normalize('NFKD')
    .replace(/[^\x20-\x7e]/g, '')
    .replace(/[;()]/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
    .slice(0, largo);
  return limpio || '-';
}

export function armarAgenteDeLaApp(aparato: Aparato): string {
  const version = limpiar(aparato.version, 20).replace(/\s/g, '');
  const sistema = [aparato.sistema, aparato.versionDelSistema]
    .map(enTexto)
    .filter((parte) => parte.trim())
    .join(' ');
  const campos = [aparato.fabricante, aparato.modelo, sistema].map((campo) => limpiar(campo, 40));
  if (aparato.enDesarrollo) campos.push('Expo Go');
  return `Quintavela/${version === '-' ? '0' : version} (${campos.join('; ')})`;
}

export const conInstalacion = (agente: string, id: string | null | undefined): string =>
  id && FORMA_DE_INSTALACION.test(id) ? `${agente} inst/${id}` : agente;

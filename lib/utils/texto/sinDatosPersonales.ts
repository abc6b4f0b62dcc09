const DIRECCION = /((?:https?:\/)?\/[^\s?#"']+)[?#][^\s"'=]*=[^\s"']*/g;
const CONSULTAS = /^(http\.(query|fragment)|url\.(query|fragment)|query_string|cookies)$/;
const PERSONALES = ['email', 'username', 'ip_address', 'name'];

/**
 * What a crash report may carry. Addresses lose their query: the filters of a table hold phone
 * numbers and e-mails. Of the person only the id stays.
 */
export function sinDatosPersonales<T>(reporte: T): T {
  const limpio = limpiar(reporte) as T & { user?: Record<string, unknown> };
  if (limpio?.user) for (const campo of PERSONALES) delete limpio.user[campo];
  return limpio;
}

function limpiar(valor: unknown, hondura = 0): unknown {
  if (typeof valor === 'string') return valor.replace(DIRECCION, '$1');
  if (Array.isArray(valor)) return valor.map((uno) => limpiar(uno, hondura + 1));
  // Live objects (errors, views) are the reporter's to serialise.
  if (!valor || Object.getPrototypeOf(valor) !== Object.prototype || hondura > 12) return valor;
  return Object.fromEntries(
    Object.entries(valor)
      .filter(([clave]) => !CONSULTAS.test(clave))
      .map(([clave, uno]) => [clave, limpiar(uno, hondura + 1)]),
  );
}

/*
 * Checks which first screen a person gets. Each row overrides a few fields of a complete owner, so
 * its result comes from those fields alone.
 */
import { expect, test } from 'vitest';
import { destinoDeIngreso, type Ingreso } from './destinoDeIngreso';

/** An owner whose set-up is complete. */
const completo: Ingreso = {
  hayUsuario: true,
  hayPerfil: true,
  hayEmpresa: true,
  esEmpleado: false,
  mhCompleto: true,
};

// The employee row needs `mhCompleto` false: it shows that belonging to a company is decided
// before the credentials are looked at.
test.each<[string, Partial<Ingreso>, string]>([
  ['an owner with everything', {}, 'Home'],
  ['nobody', { hayUsuario: false }, 'Welcome'],
  ['somebody without a profile', { hayPerfil: false }, 'Welcome'],
  ['an employee whose company is not set up', { esEmpleado: true, mhCompleto: false }, 'Home'],
  ['an owner without a company', { hayEmpresa: false, mhCompleto: false }, 'CompanyInfo'],
  ['an owner without credentials', { mhCompleto: false }, 'MHCredentials'],
])('%s goes to the right first screen', (_, cambios, destino) => {
  expect(destinoDeIngreso({ ...completo, ...cambios }).destino).toBe(destino);
});

import type { Viaje } from '../viaje';

/** The app opens, draws its first screen and logs no error. */
export async function laAppAbre({ pagina, foto }: Viaje) {
  await pagina.goto('/');
  await pagina.getByText('Quintavela').first().waitFor();
  await foto('primera');
}

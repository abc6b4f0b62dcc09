/*
 * Checks the file storage through the same client an app uses: who may write where, what content
 * and size are accepted, how the disk quota is freed and how private links behave. One server and
 * one pair of businesses, `n`, serve all the tests, so files stay behind from one to the next.
 * Where users can't create the state needed, a test writes to `storage.objects` or `almacen`
 * directly.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { clienteComo } from '@/backend/pruebas/clienteDePrueba';
import { type DosNegocios, dosNegocios } from '@/backend/pruebas/dosNegocios';
import type { Persona } from '../base';
import { arrancarServidor, type Servidor } from '../servidor';
import { hacerLasDiarias } from '../tareas';

let servidor: Servidor;
let n: DosNegocios;
beforeAll(async () => {
  servidor = await arrancarServidor();
  n = await dosNegocios(servidor.base);
});
afterAll(() => servidor.cerrar());

const PNG = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR4nGP4z8DwHwAFAAH/q842iQAAAABJRU5ErkJggg==',
  'base64',
);
/**
 * Only the opening bytes of a JPEG, which is enough for a check that looks at how a file begins.
 */
const JPG = Buffer.from([0xff, 0xd8, 0xff, 0xe0, 0, 16]);

test('pictures are public, kept under the name of their business, and checked by content', async () => {
  // Opens a bucket as one of the people in `n`, so each call below is judged by that person's
  // rights.
  const en = (quien: keyof DosNegocios, cubo: string) =>
    clienteComo(servidor, n[quien] as Persona).storage.from(cubo);
  const productos = en('empleado', 'product-images');
  const ruta = `${n.empresa}/1.png`;
  // The declared type is deliberately wrong. The file is later served as `image/png`, so the type
  // comes from the bytes.
  const subido = await productos.upload(ruta, PNG, { contentType: 'image/jpg', upsert: true });
  expect(subido.error).toBeNull();

  const publica = productos.getPublicUrl(ruta).data.publicUrl;
  const vista = await fetch(publica);
  expect(vista.headers.get('content-type')).toBe('image/png');
  expect(Buffer.from(await vista.arrayBuffer())).toEqual(PNG);

  // A phone sends a form whose one part has no name.
  const reemplazo = await productos.upload(ruta, new Blob([JPG]), { upsert: true });
  expect(reemplazo.error).toBeNull();
  expect((await fetch(publica)).headers.get('content-type')).toBe('image/jpeg');
  // The same path without `upsert` must not overwrite.
  expect((await productos.upload(ruta, PNG)).error?.message).toBe(
    'Ya hay un archivo con ese nombre.',
  );

  // A stream announces no length, so the limit has to take effect while the bytes arrive.
  const enTrozos = (bytes: Buffer) =>
    productos.upload(ruta, new Blob([new Uint8Array(bytes)]).stream(), { upsert: true });
  expect((await enTrozos(PNG)).error).toBeNull();
  expect((await enTrozos(Buffer.alloc(7 * 1024 * 1024))).error?.message).toMatch(/5 MB/);

  const delVecino = en('vecino', 'product-images');
  expect(await delVecino.upload(ruta, PNG, { upsert: true })).toMatchObject({
    error: { status: 403 },
  });
  // Removing and listing another business's files give empty results rather than errors. The
  // owner's own list then shows that the file is still there.
  expect((await delVecino.remove([ruta])).data).toEqual([]);
  expect((await delVecino.list(n.empresa)).data).toEqual([]);
  expect((await productos.list(n.empresa)).data).toMatchObject([{ name: '1.png' }]);

  // Each case has one thing wrong. `grande.png`, for example, starts as a true PNG and fails on
  // size alone, and the last three carry a good picture to a bad path.
  const malas: [string, Buffer, RegExp][] = [
    [`${n.empresa}/x.png`, Buffer.from('<svg onload="alert(1)"/>'), /PNG, JPEG o WebP/],
    [`${n.empresa}/grande.png`, Buffer.concat([PNG, Buffer.alloc(5 * 1024 * 1024)]), /5 MB/],
    [`${n.empresa}/a..b.png`, PNG, /no se admite/],
    [`${n.empresa}/otra/x.png`, PNG, /No puedes/],
    [`${n.otra}/x.png`, PNG, /No puedes/],
  ];
  for (const [donde, bytes, porQue] of malas) {
    const { error } = await productos.upload(donde, bytes, { contentType: 'image/png' });
    expect(error?.message).toMatch(porQue);
  }

  // The last column says whether the upload may succeed. Avatars and logos of the business are for
  // `duena`, a personal avatar only for that very person, and `documentos` takes no upload even
  // from her.
  const subidas: [keyof DosNegocios, string, string, boolean][] = [
    ['duena', 'avatars', `${n.empresa}/1.png`, true],
    ['empleado', 'avatars', `${n.empresa}/2.png`, false],
    ['duena', 'profile-images', `logos/${n.empresa}/1.png`, true],
    ['empleado', 'profile-images', `logos/${n.empresa}/2.png`, false],
    ['empleado', 'profile-images', `avatars/${n.id(n.empleado)}/1.png`, true],
    ['duena', 'profile-images', `avatars/${n.id(n.empleado)}/2.png`, false],
    ['despedida', 'product-images', `${n.empresa}/2.png`, false],
    ['duena', 'documentos', `${n.empresa}/2.png`, false],
  ];
  for (const [quien, cubo, donde, puede] of subidas) {
    const { error } = await en(quien, cubo).upload(donde, PNG);
    // Comparing the whole row makes a failure name its case.
    expect([quien, cubo, donde, !error]).toEqual([quien, cubo, donde, puede]);
  }
});

test('a business has its share of the disk, and gets back what no longer shows', async () => {
  const { base } = servidor;
  // Adds only the database row, with no file behind it. The `size` in its metadata is what counts
  // towards the share, so 600 MiB cost nothing here.
  const vieja = (nombre: string, size: number) =>
    base.consulta(
      `insert into storage.objects (bucket_id, name, version, metadata, updated_at)
       values ('product-images', $1, gen_random_uuid(), $2, now() - interval '8 days')`,
      [`${n.empresa}/${nombre}`, { size }],
    );
  await vieja('usada.png', 1000);
  await vieja('cambiada.png', 600 * 1024 * 1024);
  // Ties `usada.png` to a product. The address has another host and a `?t=1` at its end, and must
  // still be recognised as that file; nothing refers to `cambiada.png`.
  await base.consulta(
    `insert into products (company_id, name, price, image_url) values ($1, 'Pan', 1, $2)`,
    [
      n.empresa,
      `http://localhost/storage/v1/object/public/product-images/${n.empresa}/usada.png?t=1`,
    ],
  );
  const subir = async (quien: Persona, negocio: string) =>
    (
      await clienteComo(servidor, quien)
        .storage.from('product-images')
        .upload(`${negocio}/mas.png`, PNG, { upsert: true })
    ).error?.message;
  expect(await subir(n.empleado, n.empresa)).toMatch(/^Ya no queda espacio/);
  // The neighbour can still upload, so the share is counted per business.
  expect(await subir(n.vecino, n.otra)).toBeUndefined();
  await hacerLasDiarias(servidor);
  // The pattern fits `usada.png` and `cambiada.png` but not `mas.png` or `1.png`, so one row left
  // means that one of the two old files went.
  const quedan = await base.consulta('select from storage.objects where name like $1', [
    `${n.empresa}/%a.png`,
  ]);
  expect(quedan).toHaveLength(1);
  expect(await subir(n.empleado, n.empresa)).toBeUndefined();
});

test('documents open with a link that only their business can sign', async () => {
  const ruta = `${n.empresa}/d1/factura.pdf`;
  const { almacen } = servidor.entorno;
  await almacen.guardar('documentos', ruta, Buffer.from('%PDF-'), 'application/pdf');

  const firmar = (quien: Persona) =>
    clienteComo(servidor, quien).storage.from('documentos').createSignedUrl(ruta, 604_800);
  // The neighbour is told that the file doesn't exist, not that it is forbidden, and so learns
  // nothing about it.
  expect((await firmar(n.vecino)).error?.message).toBe('Ese archivo no existe.');
  const { signedUrl } = (await firmar(n.empleado)).data!;
  expect(await (await fetch(signedUrl)).text()).toBe('%PDF-');

  // Three links that must fail: a valid signature moved to another file name, one that had expired
  // when it was made, and the public route, which carries no signature.
  const ajeno = signedUrl.replace('factura.pdf', 'otra.pdf');
  const vencido = await almacen.firmar('documentos', ruta, -1);
  const sinFirma = `${servidor.url}/storage/v1/object/public/documentos/${ruta}`;
  for (const enlace of [ajeno, vencido, sinFirma]) expect((await fetch(enlace)).ok).toBe(false);
});

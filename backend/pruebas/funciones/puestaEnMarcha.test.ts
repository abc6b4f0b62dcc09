/*
 * Exercises what a business sets up before it can issue: credentials for the authority, signing
 * certificate, continued numbering and authorised ranges. The calls go through the clients of test
 * users, and the results are checked both in the answers and in the database. Most tests share one
 * business, and its state carries over: the last numbering test counts on the numbers that the one
 * before it has used up. The order of the tests therefore matters, except for the ranges, which
 * get a business of their own.
 */
import { createHash, createPrivateKey, type KeyExportOptions } from 'node:crypto';
import { afterAll, beforeAll, beforeEach, describe, expect, test } from 'vitest';
import { certificadoDePrueba } from '@/backend/authority/certificadoDePrueba';
import { codigoPara } from '@/backend/pruebas/clienteDePrueba';
import { type NegocioQueEmite, negocioQueEmite } from '@/backend/pruebas/negocioDePrueba';
import {
  type PersonaDePrueba,
  type Respaldo,
  respaldoDePrueba,
} from '@/backend/pruebas/respaldoDePrueba';
import { EMPRESA, insertar } from '@/backend/seed/crear';

let respaldo: Respaldo;
let negocio: NegocioQueEmite;
beforeAll(async () => {
  respaldo = await respaldoDePrueba();
  negocio = await negocioQueEmite(respaldo);
});
afterAll(() => respaldo.cerrar());
beforeEach(() => respaldo.base.consulta('delete from simulador.hacienda'));

/**
 * On an HTTP failure data is null, so a test that then reads .error from it breaks instead of
 * passing.
 */
async function llamar(nombre: string, body: object, quien: PersonaDePrueba = negocio.duena) {
  const { data } = await quien.cliente.functions.invoke(nombre, { body });
  return data;
}
/**
 * Reads the row afresh each time, because negocio.empresa keeps the values from when the business
 * was set up.
 */
const empresa = async () =>
  (await respaldo.base.consulta('select * from companies where id = $1', [negocio.empresa.id]))[0]!;

test('only the owner touches credentials, numbering and signature', async () => {
  const colega = await respaldo.persona();
  await insertar(respaldo.base, 'company_users', {
    company_id: negocio.empresa.id,
    user_id: colega.id,
    full_name: 'Luis',
    role: 'supervisor',
  });
  const companyId = negocio.empresa.id;
  // Neither the code nor a valid file is there, and yet the answer speaks of the owner: who is
  // asking is checked before what is being sent.
  for (const [nombre, cuerpo] of [
    ['guardar-credenciales-mh', { companyId, mhUsername: negocio.nit, mhPassword: 'Una-clave-7' }],
    ['continuar-numeracion', { companyId, modo: 'desde_cero' }],
    ['subir-certificado', { archivo: '<CertificadoMH/>' }],
  ] as const)
    expect(await llamar(nombre, cuerpo, colega)).toEqual({
      success: false,
      error: expect.stringContaining('dueño'),
    });
});

describe('credentials', () => {
  test('the first ones are saved at once, never in the clear, and refused ones say why', async () => {
    // A new company is needed because the shared one already has credentials, and only the first
    // ones are saved without a code.
    const nueva = await respaldo.persona();
    const { id: companyId } = await insertar<{ id: string }>(respaldo.base, 'companies', {
      ...EMPRESA,
      owner_id: nueva.id,
    });
    // The changes are spread last, so each call below spoils one field of an otherwise valid
    // request and its error can come from that field alone.
    const guardar = (cambios: object) =>
      llamar(
        'guardar-credenciales-mh',
        {
          companyId,
          mhUsername: EMPRESA.nit,
          mhPassword: 'Panecillo-7',
          mhEnvironment: '00',
          ...cambios,
        },
        nueva,
      );
    expect((await guardar({ mhPassword: 'corta' })).error).toContain('de 8 a 30 caracteres');
    expect((await guardar({ mhUsername: '123' })).error).toContain('es tu NIT');
    expect((await guardar({ mhEnvironment: '02' })).error).toContain('Elige el ambiente');
    expect(await guardar({})).toEqual({ success: true });
    const [guardadas] = await respaldo.base.consulta(
      `select c.*, e.mh_environment, e.has_mh_credentials from privado.credenciales_mh c
         join companies e on e.id = c.company_id where e.id = $1`,
      [companyId],
    );
    expect(guardadas).toMatchObject({ mh_environment: '00', has_mh_credentials: true });
    // The whole row is turned into text, so the password would be noticed in whichever column it
    // turned up. The search leaves out its ending to catch a part of it as well.
    expect(JSON.stringify(guardadas)).not.toContain('Panecillo');
    // Now that credentials exist, the very same values need a valid code.
    expect(await guardar({ codigo: '000000' })).toMatchObject({ success: false });
  });

  test('real documents on their way keep the business in production, and the code stays good', async () => {
    const { consulta } = respaldo.base;
    const companyId = negocio.empresa.id;
    await consulta(`update companies set mh_environment = '01' where id = $1`, [companyId]);
    // An open contingency event stands for real documents that have still to be transmitted. While
    // it exists, the move from '01' to '00' is refused.
    const { id } = await insertar<{ id: string }>(respaldo.base, 'contingency_events', {
      company_id: companyId,
      tipo_contingencia: 1,
    });
    await llamar('pedir-confirmacion', { operacion: 'credenciales_mh', companyId });
    const codigo = await codigoPara(respaldo, negocio.duena.email);
    const guardar = () =>
      llamar('guardar-credenciales-mh', {
        companyId,
        mhUsername: negocio.nit,
        mhPassword: 'Otra-clave-7',
        mhEnvironment: '00',
        codigo,
      });
    // The same code is sent twice. The refusal must not use it up, or the second attempt, once the
    // event is gone, would fail for want of a new one.
    expect((await guardar()).error).toContain('Tienes documentos reales sin transmitir');
    await consulta('delete from contingency_events where id = $1', [id]);
    expect(await guardar()).toEqual({ success: true });
    expect(await empresa()).toMatchObject({
      mh_environment: '00',
      numeracion_origen: 'desde_cero',
    });
  });
});

describe('signature', () => {
  const subir = (archivo: string, mas: object = {}) =>
    llamar('subir-certificado', { archivo, ...mas });
  // A function, because negocio is filled in by beforeAll and is still undefined while describe
  // collects the tests. The ampersand shows whether a name survives the XML: it has to come back
  // as it is in subject.
  const titular = () => ({ nit: negocio.nit, nombre: 'Tienda & Ejemplo' });

  /** The same certificate with its key encrypted, or with one of so many bits, which signs nothing. */
  const conLlave = (archivo: string, cifrado: object, bits = 2048) =>
    archivo.replace(/(?<=<privateKey>.*<encodied>)[^<]+/, () => {
      // Fills the given number of bits with ones: 2048 bits are 256 bytes, and each half-size part
      // has 128.
      const numero = (largo: number) => Buffer.alloc(largo / 8, 0xff).toString('base64url');
      const [n, mitad] = [numero(bits), numero(bits / 2)];
      // Only the sizes are right. The parts do not belong together as an RSA key, but they can be
      // imported and exported, which is all that is needed for a file to be refused.
      const key = {
        kty: 'RSA',
        n,
        e: 'AQAB',
        d: n,
        p: mitad,
        q: mitad,
        dp: mitad,
        dq: mitad,
        qi: mitad,
      };
      // With an empty cifrado this is plain PKCS#8; with cipher and passphrase it is the encrypted
      // form, likewise in DER, so only its content gives it away.
      return createPrivateKey({ key, format: 'jwk' })
        .export({ format: 'der', type: 'pkcs8', ...cifrado } as KeyExportOptions<'der'>)
        .toString('base64');
    });

  test('a file that does not serve is told before a code is mailed', async () => {
    const bueno = await certificadoDePrueba(titular());
    // A certificate has a password when it carries a clave element with the SHA-512 of it in hex.
    // The key itself stays as it was; the password is compared, not used to decrypt.
    const conClave = bueno.replace(
      '</format></privateKey>',
      `</format><clave>${createHash('sha512').update('secreta').digest('hex')}</clave></privateKey>`,
    );
    // 732 days, more than two calendar years even when one is a leap year.
    const haceDosAnios = new Date(Date.now() - 2 * 366 * 86_400_000);
    // Each case has the file, what is sent with it and part of the expected message. The encrypted
    // key is refused even with its right passphrase, and the one of 8192 bits for its size,
    // although it is well formed. The two last ones tell a missing password from a wrong one.
    const casos: [string, object, string][] = [
      ['hola', {}, 'no es el certificado de Hacienda'],
      [bueno.replace(/<encodied>MII/g, '<encodied>'), {}, 'no trae una llave'],
      [
        conLlave(bueno, { cipher: 'aes-256-cbc', passphrase: 'x' }),
        { clave: 'x' },
        'no trae una llave',
      ],
      [conLlave(bueno, {}, 8192), {}, 'no trae una llave'],
      [await certificadoDePrueba({ nit: '06142803901121', nombre: 'X' }), {}, 'es de otro NIT'],
      [await certificadoDePrueba(titular(), haceDosAnios), {}, 'ya venció'],
      [conClave, {}, 'tiene contraseña'],
      [conClave, { clave: 'otra' }, 'contraseña del certificado no es correcta'],
    ];
    for (const [archivo, mas, error] of casos)
      expect((await subir(archivo, mas)).error).toContain(error);
    // With the right password just the confirmation is missing, so all the refusals above came
    // before that point.
    expect(await subir(conClave, { clave: 'secreta' })).toEqual({
      success: false,
      confirmacionRequerida: true,
    });
  });

  test('the confirmed one signs from then on, alone, and its key never shows', async () => {
    const archivo = await certificadoDePrueba(titular());
    // The first upload without a code is what asks for the confirmation, so it has to come before
    // codigoPara looks for one. A wrong code in between does not spoil the right one.
    expect(await subir(archivo)).toMatchObject({ confirmacionRequerida: true });
    expect(await subir(archivo, { codigo: '00000' })).toMatchObject({ success: false });
    const codigo = await codigoPara(respaldo, negocio.duena.email);
    expect(await subir(archivo, { codigo })).toMatchObject({ success: true });

    const { data } = await negocio.duena.cliente
      .from('certificates')
      .select('*')
      .eq('is_active', true);
    // The list must match in length too, so exactly one certificate is active, and the next line
    // makes sure that it is not the one the business started with.
    expect(data).toMatchObject([{ subject: 'Tienda & Ejemplo', verified: true }]);
    expect(data![0].id).not.toBe(negocio.certificateId);
    const llaves = await respaldo.base.consulta('select * from privado.llaves_de_firma');
    expect(JSON.stringify([data, llaves])).not.toContain('PRIVATE KEY');
  });
});

describe('numbering after another system', () => {
  const declarar = (modo: string, ...documentos: object[]) =>
    llamar('continuar-numeracion', { companyId: negocio.empresa.id, modo, documentos });
  // numero(340) gives DTE-01-M001P001-000000000000340.
  const numero = (consecutivo: number, segmento = 'M001P001', tipo = '01') =>
    `DTE-${tipo}-${segmento}-${String(consecutivo).padStart(15, '0')}`;
  // Puts a document into the simulated authority and returns it the way the owner would declare
  // it, with the code that the database gave it.
  const enHacienda = async (numeroControl: string, mas: object = {}) => {
    const { codigo_generacion } = await insertar(respaldo.base, 'simulador.documentos', {
      nit: negocio.empresa.nit,
      numero_control: numeroControl,
      ...mas,
    });
    return { numeroControl, codigoGeneracion: codigo_generacion, origen: 'escrito' };
  };
  // This takes a number and does not just look at it: each call moves the series on by one, which
  // the expected values below have to count in.
  const siguiente = async (segmento: string) =>
    (
      await negocio.duena.cliente.rpc('next_dte_number', {
        p_company_id: negocio.empresa.id,
        p_establecimiento: segmento,
      })
    ).data;

  test('it goes on from what the authority confirms, and never back', async () => {
    // Uses up number 1, so the review finds 2 as the next one.
    await siguiente('M001P001');
    const factura = await enHacienda(numero(340));
    const credito = await enHacienda(numero(52, 'M001P001', '03'));
    const sucursal = await enHacienda(numero(7, 'S001P001'), { estado: 'anulado' });
    const viejo = await enHacienda(numero(900), { recibido_en: '2020-05-01' });
    // Two ways of not matching: ajeno has a real code under a number that is not its own,
    // inventado a real number under a code that the authority does not know.
    const ajeno = { ...factura, numeroControl: numero(999) };
    const inventado = { ...factura, codigoGeneracion: crypto.randomUUID() };
    const todos = [factura, credito, sucursal, viejo, ajeno, inventado, { numeroControl: 'x' }];

    const revision = await declarar('revisar', ...todos);
    expect(revision.documentos.map(({ estado }: { estado: string }) => estado)).toEqual([
      'confirmado',
      'confirmado',
      'confirmado',
      'otro_anio',
      'invalido',
      'no_aceptado',
      'invalido',
    ]);
    // The next number is the highest confirmed one plus one, whatever the document type: 340 and
    // 52 share M001P001, so 341 follows. The withdrawn 7 still counts and gives 8. The 900 of
    // another year and the mismatched 999 do not.
    const series = [
      { serie: 'M001P001', siguiente_hoy: 2, siguiente_nuevo: 341, declarado: 340, en_uso: true },
      { serie: 'S001P001', siguiente_hoy: 1, siguiente_nuevo: 8, declarado: 7, en_uso: false },
    ];
    expect(revision.vista).toEqual({ series, modelo: 'por_establecimiento', aplicado: false });
    // The review has moved nothing, as 2 still comes out. Taking it is why siguiente_hoy is 3 when
    // the same list is applied.
    expect(await siguiente('M001P001')).toBe('000000000000002');

    expect((await declarar('aplicar', ...todos)).vista).toMatchObject({
      series: [{ siguiente_hoy: 3, siguiente_nuevo: 341 }, { siguiente_nuevo: 8 }],
      aplicado: true,
    });
    expect(await empresa()).toMatchObject({ numeracion_origen: 'heredada' });
    expect(await siguiente('M001P001')).toBe('000000000000341');
    expect(await siguiente('S001P001')).toBe('000000000000008');

    // A declared 52 would lead to 53, but the series already stands at 342 and stays there.
    expect((await declarar('aplicar', credito)).vista).toMatchObject({
      series: [{ siguiente_hoy: 342, siguiente_nuevo: 342, declarado: 52 }],
      aplicado: true,
    });
    expect(await siguiente('M001P001')).toBe('000000000000342');
  });

  test('nothing moves while the authority does not confirm', async () => {
    // The authority does have this document, so nothing but its silence can keep 800 from being
    // applied.
    const factura = await enHacienda(numero(800));
    await insertar(respaldo.base, 'simulador.hacienda', {
      para: 'consulta',
      modo: 'sin_respuesta',
    });
    expect(await declarar('aplicar', factura)).toMatchObject({
      causa: 'mh_indisponible',
      error: expect.any(String),
      documentos: [{ numeroControl: numero(800), tipoDte: '01', estado: 'sin_consulta' }],
    });
    // The 343 follows on from the 342 taken at the end of the previous test; with 800 applied it
    // would have been 801.
    expect(await siguiente('M001P001')).toBe('000000000000343');
    await declarar('desde_cero');
    expect(await empresa()).toMatchObject({ numeracion_origen: 'desde_cero' });
  });
});

test('a range and its mode are saved together or not at all, by the owner, and once', async () => {
  // This empresa is the row of a new business and hides the helper of the same name above.
  const { duena, empresa } = await negocioQueEmite(respaldo);
  // Returns the error message, or undefined if the range was accepted. Every call brings a new id,
  // so a repeated range is recognised by its numbers.
  const activar = async (desde: number, hasta: number, quien = duena) =>
    (
      await quien.cliente.rpc('activar_rango', {
        p_id: crypto.randomUUID(),
        p_company_id: empresa.id,
        p_tipo_documento: '02',
        p_resolucion: null,
        p_desde: desde,
        p_hasta: hasta,
      })
    ).error?.message;
  // The query is sent only when it is awaited, so a call without await would leave the mode as it
  // was.
  const soloDte = () =>
    duena.cliente.from('companies').update({ fiscal_profile: 'solo_dte' }).eq('id', empresa.id);
  // There is no filter by id: single() needs exactly one row, and this owner has one company. Mode
  // and ranges are read together to show that neither was saved without the other.
  const estado = async () =>
    (
      await duena.cliente
        .from('companies')
        .select('fiscal_profile, correlative_authorizations(rango_hasta)')
        .single()
    ).data;
  // Compared with toEqual, so a second range would show up even if the mode were right.
  const con = (fiscal_profile: string) => ({
    fiscal_profile,
    correlative_authorizations: [{ rango_hasta: 100 }],
  });

  // The next number to be used: 100 leaves one in the range of 1 to 100, and 101 means it is used
  // up.
  const usarHasta = (siguiente: number) =>
    respaldo.base.consulta(
      'update correlative_authorizations set siguiente = $2 where company_id = $1',
      [empresa.id, siguiente],
    );

  expect(await activar(1, 100)).toBeUndefined();
  await usarHasta(100);
  expect(await activar(2, 100)).toContain('se cruza');
  expect(await activar(200, 300, await respaldo.persona())).toContain('dueño');
  await soloDte();
  // 99 to 200 overlaps the stored range in 99 and 100. The refusal must also leave the mode at
  // solo_dte, since a change of mode without its range would be half a save.
  expect(await activar(99, 200)).toContain('se cruza');
  expect(await estado()).toEqual(con('solo_dte'));
  // Back to the mode whose range it still has; used up, it is none to sell from.
  expect(await activar(1, 100)).toBeUndefined();
  // Asking for the same range again brings the mode back without storing it twice.
  expect(await estado()).toEqual(con('simplificada'));
  await soloDte();
  await usarHasta(101);
  expect(await activar(1, 100)).toContain('números que ya usaste');
  expect(await estado()).toEqual(con('solo_dte'));
});

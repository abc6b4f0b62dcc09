/*
 * Checks the floor's rules with fixed data: which booking a table shows and for how long it holds
 * it, how times are read, where tables land on the plan and which table numbers are accepted. The
 * clock is passed in as an argument, so no test depends on the present time. Table-driven cases
 * sit on both sides of each limit.
 */
import { expect, test } from 'vitest';
import type { FilaDeMesa, FilaDeReserva } from './filas';
import { siguienteNumeroDeMesa, validarNumeroDeMesa } from './formularios';
import { acomodarElPlano, escalaParaVerTodo, recorrerElPlano, soltarMesaEn } from './geometria';
import { armarPlano } from './plano';
import { finDeLaReserva, horaEnReloj12, horaEnReloj24, reservaDeLaMesa } from './reservas';

const aLas = (hora: string) => new Date(`2026-03-02T${hora}:00`);
/**
 * The id is the hour itself, so a test can name the winning booking by its time.
 */
const reserva = (hora: string, status: FilaDeReserva['status'] = 'confirmed'): FilaDeReserva => ({
  id: hora,
  table_id: 'mesa',
  client_name: 'Rivas',
  party_size: 2,
  booking_date: '2026-03-02',
  start_time: `${hora}:00`,
  status,
});

// The four times are 46 and 45 minutes before the booking, then 20 and 21 after it: one step on
// each side of both limits.
test.each([
  ['19:14', 'libre', false],
  ['19:15', 'reservada', false],
  ['20:20', 'reservada', false],
  ['20:21', 'libre', true],
])('a table booked for 20:00, at %s', (hora, estado, vencida) => {
  const mesa = { id: 'mesa', width: null } as unknown as FilaDeMesa;
  expect(armarPlano([mesa], [], [], [reserva('20:00')], aLas(hora))).toMatchObject([
    { estado, reserva: { vencida }, ancho: 48, alto: 80 },
  ]);
});

// In the first case 11:30 has expired, so 14:00 wins by being ahead. In the third 11:50 still
// holds the table and beats it. In the last all have expired and the nearest wins.
test.each([
  [['11:30', '14:00'], '14:00'],
  [['14:00', '11:50', '12:10'], '12:10'],
  [['14:00', '11:50'], '11:50'],
  [['09:00', '11:00', '10:00'], '11:00'],
])('at noon, of %s the table shows %s', (horas, elegida) => {
  // The seated booking at 12:00 would be the nearest of all, so it proves that its status leaves
  // it out.
  const reservas = [reserva('12:00', 'seated'), ...horas.map((hora) => reserva(hora))];
  expect(reservaDeLaMesa(reservas, 'mesa', aLas('12:00'))?.id).toBe(elegida);
});

test('times of a reservation', () => {
  expect(['20:00', '23:00', '7:30'].map((hora) => finDeLaReserva(hora))).toEqual([
    '21:30',
    '23:59',
    '23:59',
  ]);
  expect(['00:15', '12:30', '9:05', '24:00'].map(horaEnReloj12)).toEqual([
    '12:15 AM',
    '12:30 PM',
    '9:05 AM',
    '24:00',
  ]);
  expect([
    horaEnReloj24(12, 45, 'AM'),
    horaEnReloj24(12, 0, 'PM'),
    horaEnReloj24(8, 0, 'PM'),
  ]).toEqual(['00:45', '12:00', '20:00']);
});

test('tables without a place, or on another one, take the next free slot, and then stay', () => {
  const mesas = Array.from({ length: 9 }, (_, i) => ({
    id: `${i}`,
    x: 0,
    y: 0,
    ancho: 80,
    alto: 80,
  }));
  // From 44 to 124 on both axes, this one overlaps the first slot, which covers 22 to 102.
  Object.assign(mesas[8]!, { x: 44, y: 44 });
  const movidas = acomodarElPlano(mesas);
  expect([...movidas.values()].map(({ x, y }) => `${x},${y}`).join(' ')).toBe(
    '22,22 110,22 220,22 308,22 418,22 506,22 616,22 22,110 110,110',
  );
  // Feeding the new places back in must move nothing.
  expect(acomodarElPlano(mesas.map((mesa) => ({ ...mesa, ...movidas.get(mesa.id) }))).size).toBe(0);
});

test('the view and a dropped table stay inside the plan', () => {
  const plano = { ancho: 720, alto: 400 };
  const ventana = { ancho: 360, alto: 500 };
  expect(escalaParaVerTodo(plano, ventana)).toBe(0.5);
  // 200 / 720 would be about 0.28, so this pins the smallest zoom at 0.45.
  expect(escalaParaVerTodo(plano, { ...ventana, ancho: 200 })).toBe(0.45);
  expect(recorrerElPlano({ x: -10, y: 0 }, { x: -999, y: -50 }, plano, ventana, 1)).toEqual({
    x: -360,
    y: 0,
  });
  // 638 is 29 × 22, and a table 80 wide then ends at 718, inside the 720.
  expect(soltarMesaEn({ x: 900, y: -40, ancho: 80, alto: 80 }, plano)).toEqual({ x: 638, y: 22 });
});

// Thirteen characters are too long and twelve pass. The repeated name differs only in case and in
// its run of spaces.
test.each([
  ['  ', 'vacio'],
  ['Terraza Norte', 'largo'],
  ['A_3', 'caracteres'],
  ['terraza   1', 'repetido'],
  ['Niños-Jardín', null],
])('the table number "%s"', (numero, problema) => {
  expect(validarNumeroDeMesa(numero, ['Terraza 1']).problema).toBe(problema);
});

test('the next table number', () => {
  expect([['1', '07', 'A30'], ['Barra']].map((numeros) => siguienteNumeroDeMesa(numeros))).toEqual([
    '8',
    '1',
  ]);
});

/*
 * Lines up the text styles, money figures, screen headers and section titles with sample content.
 * The page is static, and its buttons lead nowhere.
 */
import { Bajada, Cab, Chico, Cifra, Em, Fuerte, H1, H2, Redondo, Sec, Sobre, Titular } from '@/ui';
import { Hoja, Muestra } from '../Muestra';

const nada = () => {};

export default function Textos() {
  // The figures cover awkward amounts: a single decimal, a negative in the millions, and 9.996,
  // which at two decimals becomes 10.00, so rounding the cents has to carry into the whole part.
  // The headers show alVolver as a function, as false and left out. The last section title is too
  // long for its line, to show how it shares the space with its link.
  return (
    <Hoja titulo="Textos y cabeceras">
      <Muestra de="Textos">
        <Titular>
          Tu caja, <Em>cuadrada</Em>
        </Titular>
        <H1>Resumen del día</H1>
        <H2>Ventas de hoy</H2>
        <Bajada>
          Hacienda aceptó <Fuerte>14 documentos</Fuerte> y dos siguen en espera.
        </Bajada>
        <Sobre>Factura emitida</Sobre>
        <Chico>El sello llega en unos segundos.</Chico>
      </Muestra>
      <Muestra de="Cifras">
        <Cifra monto={1234.5} />
        <Cifra monto={-1234567.89} />
        <Cifra monto={-20} tam="l" />
        <Cifra monto={85.99} tam="m" />
        <Cifra monto={9.996} tam="l" sinCentavos />
      </Muestra>
      <Muestra de="Cabeceras">
        <Cab titulo="Ferretería El Águila" detalle="Cliente desde 2024" />
        <Cab
          titulo="Clientes"
          derecha={<Redondo icono="mas" etiqueta="Nuevo cliente" onPress={nada} />}
        />
        <Cab sobre="Factura emitida" cierra cierraALaDerecha alVolver={nada} />
        <Cab titulo="Sin botón" alVolver={false} />
      </Muestra>
      <Sec titulo="Equipo en turno" ver={{ texto: 'Ver equipo', onPress: nada }} />
      <Sec
        titulo="Un título de sección que no cabe en su línea"
        ver={{ texto: 'Abrir', onPress: nada }}
      />
    </Hoja>
  );
}

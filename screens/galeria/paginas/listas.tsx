/*
 * Renders rows, lists, label and value pairs and amount lines with fixed sample content, so their
 * variants can be compared on one page. No data is fetched and no state is kept: the texts and
 * amounts are literals, and the press handlers do nothing. The rows built at module level are
 * dropped into the first group next to a literal false, which shows how a group copes with
 * children that are not plain rows.
 */
import { Carta, Dato, Fila, Grupo, Lista, Pastilla, Raya, Renglon } from '@/ui';
import { Hoja, Muestra } from '../Muestra';

/**
 * Gives a row an onPress without an effect. Rows that leave onPress out stand for the case of a
 * row that cannot be pressed.
 */
const nada = () => {};

/**
 * A fragment reaches Grupo as one child, not two, because React.Children does not look inside
 * fragments. Code in Grupo that separates or counts its rows meets that case here, and the false
 * beside it as well, which toArray drops but count includes.
 */
const equipo = (
  <>
    <Fila avatar="Rosa Elena Martínez" titulo="Rosa Martínez" detalle="Cajera" onPress={nada} />
    <Fila
      icono="reloj"
      color="azul"
      titulo="Turno de la mañana"
      valor="7:00 a. m."
      onPress={nada}
    />
  </>
);

export default function Listas() {
  // The sample amounts agree with each other: 1,106.19 plus 143.81 is the 1,250.00 of the invoice
  // row, and less the 12.00 discount it gives 1,238.00. Change them together. The {12} is a number
  // and not a string, so Dato is also shown with a numeric child.
  return (
    <Hoja titulo="Listas">
      <Muestra de="Grupo">
        <Grupo>
          <Fila
            icono="documento"
            titulo="Factura a Ferretería El Águila del Norte"
            detalle="Hoy, 10:42 a. m."
            monto="$1,250.00"
            estado={{ tono: 'ok', texto: 'Aceptado' }}
            onPress={nada}
          />
          {false}
          {equipo}
          <Fila
            icono="alerta"
            color="amarillo"
            titulo="Certificado por vencer"
            detalle="Vence el 4 de enero. Renuévalo antes para no dejar de facturar."
            detalleLibre
            derecha={<Pastilla tono="espera">9 días</Pastilla>}
          />
          <Fila titulo="Sin marca ni detalle" />
        </Grupo>
      </Muestra>
      <Muestra de="Lista">
        <Lista>
          <Fila
            icono="tienda"
            color="violeta"
            titulo="Mi negocio"
            detalle="Datos y logo"
            onPress={nada}
          />
          <Fila icono="campana" color="rosa" titulo="Avisos" onPress={nada} />
          <Fila avatar="Consumidor final" titulo="Consumidor final" monto="$4.75" />
        </Lista>
      </Muestra>
      <Muestra de="Datos">
        <Carta>
          <Dato etiqueta="Número de control" primero copiable>
            DTE-01-M001P001-000000000000042
          </Dato>
          <Dato etiqueta="Emitido">26 Dic 2026, 10:42 a. m.</Dato>
          <Dato etiqueta="Líneas" enLinea>
            {12}
          </Dato>
        </Carta>
      </Muestra>
      <Muestra de="Renglones">
        <Carta>
          <Renglon concepto="Ventas gravadas" monto="$1,106.19" />
          <Renglon concepto="IVA 13 %" monto="$143.81" />
          <Renglon concepto="Descuento" monto="−$12.00" color="#F5C451" />
          <Raya fuerte style={{ marginVertical: 10 }} />
          <Renglon total concepto="Total" monto="$1,238.00" />
        </Carta>
      </Muestra>
    </Hoja>
  );
}

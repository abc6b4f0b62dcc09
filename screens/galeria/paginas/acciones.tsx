import { useState } from 'react';
import {
  Accion,
  Acciones,
  Boton,
  Cifra,
  Giro,
  MarcaWhatsApp,
  Opcion,
  Opciones,
  Teclado,
  Vacio,
} from '@/ui';
import { Hoja, Muestra } from '../Muestra';

const nada = () => {};

export default function PaginaDeAcciones() {
  const [cifra, setCifra] = useState('');
  const [enviando, setEnviando] = useState(false);
  const numeros = ['1', '2', '3', '4', '5', '6', '7', '8', '9'].map((n) => ({
    texto: n,
    onPress: () => setCifra((c) => c + n),
  }));
  return (
    <Hoja titulo="Acciones">
      <Muestra de="Entrega de un documento">
        <Acciones>
          <Accion icono="whatsapp" texto="WhatsApp" onPress={nada} />
          <Accion
            icono="correo"
            texto="Correo"
            cargando={enviando}
            onPress={() => setEnviando(true)}
          />
          <Accion icono="pdf" texto="PDF" onPress={nada} />
          <Accion icono="imprimir" texto="Imprimir" apagada onPress={nada} />
          <Accion icono="documento" texto="Facturar" principal onPress={nada} />
          <Accion icono="llamar" texto="Llamar" color="azul" onPress={nada} />
          <Accion icono="copiar" texto="Copiar" color="violeta" cargando />
          <Accion icono="qr" texto="Ver el código QR" color="naranja" apagada cargando />
          <Accion icono="sumar" texto="Quinta" onPress={nada} />
        </Acciones>
      </Muestra>
      <Muestra de="Formas de cobro">
        <Opciones>
          <Opcion
            icono="qr"
            color="azul"
            titulo="Código QR"
            detalle="En tu pantalla"
            tenida
            onPress={nada}
          />
          <Opcion
            icono="enlace"
            color="violeta"
            titulo="Link de pago"
            detalle="Por WhatsApp"
            tenida
            onPress={nada}
          />
          <Opcion
            icono="quickpay"
            color="turquesa"
            titulo="App del banco"
            detalle="Transfer365"
            onPress={nada}
            cargando
          />
          <Opcion
            icono="tapToPhone"
            color="naranja"
            titulo="Acerca la tarjeta"
            onPress={nada}
            apagada
          />
          <Opcion
            icono="bitcoin"
            color="amarillo"
            titulo="Sin toque"
            detalle="Solo se muestra"
            tenida
          />
        </Opciones>
      </Muestra>
      <Muestra de="Teclado">
        <Cifra monto={Number(cifra) / 100} />
        <Teclado
          teclas={[
            ...numeros,
            { texto: 'C', suave: true, etiqueta: 'Borrar todo', onPress: () => setCifra('') },
            { texto: '0', onPress: () => setCifra((c) => `${c}0`) },
            {
              texto: '⌫',
              suave: true,
              icono: 'borrar',
              etiqueta: 'Borrar el último número',
              onPress: () => setCifra((c) => c.slice(0, -1)),
            },
          ]}
        />
      </Muestra>
      <Muestra de="Vacío">
        <Vacio
          arte="vacioFacturas"
          titulo="Aún no hay facturas"
          texto="La primera que emitas aparece aquí, con su sello de Hacienda."
        >
          <Boton tamano="m" ancho="auto" icono="mas" onPress={nada}>
            Crear factura
          </Boton>
        </Vacio>
        <Vacio arte="dte01" titulo="Nadie con ese nombre" />
      </Muestra>
      <Muestra de="WhatsApp y giro" enFila>
        <MarcaWhatsApp />
        <MarcaWhatsApp tamano={58} />
        <MarcaWhatsApp tamano={58} clara />
        <Giro />
        <Giro tamano={22} />
      </Muestra>
    </Hoja>
  );
}

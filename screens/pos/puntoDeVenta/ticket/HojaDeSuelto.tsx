import { useRef, useState } from 'react';
import { StyleSheet, type TextInput } from 'react-native';
import { leerMonto } from '@/lib/utils/dinero/filtrarMonto';
import { Ayuda, Boton, Campo, Campos, HojaEnPantalla } from '@/ui';
import { CampoMonto } from '@/ui/controles/CampoMonto';
import { BotonesDelPie } from '../BotonesDelPie';

interface Props {
  nombreInicial: string;
  alAgregar: (nombre: string, precio: number) => void;
  alCerrar: () => void;
}

/** Takes something that is not in the catalogue. */
export function HojaDeSuelto({ nombreInicial, alAgregar, alCerrar }: Props) {
  const [nombre, setNombre] = useState(nombreInicial);
  const [escrito, setEscrito] = useState('');
  const campoDelPrecio = useRef<TextInput>(null);
  const precio = leerMonto(escrito) ?? 0;
  const completo = nombre.trim() !== '' && precio > 0;
  const agregarSuelto = () => completo && alAgregar(nombre.trim(), precio);

  return (
    <HojaEnPantalla
      visible
      alta
      alCerrar={alCerrar}
      icono="paquete"
      titulo="Artículo suelto"
      detalle="Se suma a ESTE ticket y sale en la misma factura. No toca tu inventario."
      pie={
        <BotonesDelPie salida="Cancelar" alSalir={alCerrar}>
          <Boton variante="verde" icono="mas" apagado={!completo} onPress={agregarSuelto}>
            Agregar al ticket
          </Boton>
        </BotonesDelPie>
      }
    >
      <Campos style={e.campos}>
        <Campo
          etiqueta="Qué es"
          placeholder="Pan dulce, mano de obra, tornillos…"
          value={nombre}
          onChangeText={setNombre}
          autoFocus={!nombreInicial}
          autoCapitalize="sentences"
          maxLength={250}
          returnKeyType="next"
          onSubmitEditing={() => campoDelPrecio.current?.focus()}
        />
        <CampoMonto
          ref={campoDelPrecio}
          etiqueta="Cuánto cuesta"
          placeholder="0.00"
          value={escrito}
          onChangeText={setEscrito}
          autoFocus={!!nombreInicial}
          returnKeyType="done"
          onSubmitEditing={agregarSuelto}
        />
      </Campos>
      <Ayuda>El precio ya lleva el IVA adentro, igual que tu catálogo.</Ayuda>
    </HojaEnPantalla>
  );
}

const e = StyleSheet.create({ campos: { marginTop: 16 } });

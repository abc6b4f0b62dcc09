import { useState } from 'react';
import { Fila } from '@/ui';
import { HojaDeCorreo, type PropsDeCambiarCorreo } from './HojaDeCorreo';

/** A settings row that shows the sign-in address, with the sheet that changes it. */
export function CambiarCorreo(props: PropsDeCambiarCorreo) {
  const [abierta, setAbierta] = useState(false);
  return (
    <>
      <Fila
        icono="correo"
        color="azul"
        titulo="Tu correo"
        detalle={props.correo || 'sin definir'}
        onPress={() => setAbierta(true)}
      />
      {abierta && <HojaDeCorreo {...props} alCerrar={() => setAbierta(false)} />}
    </>
  );
}

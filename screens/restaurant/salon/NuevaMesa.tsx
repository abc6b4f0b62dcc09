/*
 * Form that adds a table to the floor. It proposes a number, checks what was typed against the
 * existing ones and sends the new row through useAccion, whose failures appear in the same place
 * as the form's own.
 */
import { useState } from 'react';
import { uuid } from '@/lib/device/azar';
import { useAccion } from '@/lib/hooks/useAccion';
import { Campo } from '@/ui';
import { CampoDeGente, Formulario, Rotulado } from '../piezas';
import {
  cuantaGente,
  NUMERO_MESA_MAX,
  siguienteNumeroDeMesa,
  validarNumeroDeMesa,
} from '../reglas/formularios';
import { crearMesa } from '../servidor';

interface Props {
  empresaId: string;
  numeros: string[];
  seccion: string | null;
  alCerrar: () => void;
  alCrear: () => void;
}

export function NuevaMesa({ empresaId, numeros, seccion, alCerrar, alCrear }: Props) {
  // The function itself is passed, so it runs once and the id stays the same while the form is
  // mounted: a second try after a failure sends the same id.
  const [id] = useState(uuid);
  const [numero, setNumero] = useState(() => siguienteNumeroDeMesa(numeros));
  const [caben, setCaben] = useState('4');
  const [problema, setProblema] = useState<string | null>(null);
  const crear = useAccion(crearMesa, {
    alTerminar: alCrear,
    alFallar: setProblema,
    siFalla: 'No se pudo crear la mesa.',
  });

  const agregar = () => {
    const { ok, mensaje } = validarNumeroDeMesa(numero, numeros);
    // Set before leaving, so that a refused number shows its reason.
    setProblema(mensaje);
    if (!ok) return;
    const capacity = cuantaGente(caben, 4);
    // Six seats or more make a round table, fewer a square one.
    crear.hacer({
      id,
      company_id: empresaId,
      table_number: numero.trim(),
      capacity,
      shape: capacity >= 6 ? 'round' : 'square',
      section: seccion,
    });
  };
  return (
    <Formulario
      titulo="Nueva mesa"
      problema={problema}
      accion="Agregar"
      ocupado={crear.ocupado}
      alAceptar={agregar}
      alCerrar={alCerrar}
    >
      <Rotulado rotulo="Número o nombre">
        <Campo
          accessibilityLabel="Número o nombre"
          placeholder="4, A3, Terraza 1…"
          value={numero}
          onChangeText={(texto) => {
            // Typing removes the message, which spoke of the previous text.
            setNumero(texto);
            setProblema(null);
          }}
          onSubmitEditing={agregar}
          maxLength={NUMERO_MESA_MAX}
          autoFocus
        />
      </Rotulado>
      <CampoDeGente rotulo="Cuánta gente cabe" valor={caben} alCambiar={setCaben} />
    </Formulario>
  );
}

import { useState } from 'react';
import type { Nueva } from '@/lib/api/filas';
import { mensajeDe } from '@/lib/api/respuestas';
import { uuid } from '@/lib/device/azar';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { primerasPalabras } from '@/lib/utils/texto/primerasPalabras';
import { Hoja } from '@/ui';
import { CancelarO } from '../CancelarO';
import { CamposDeLaPersona } from './CamposDeLaPersona';
import { CamposDelSueldo } from './CamposDelSueldo';
import { FotoDelMiembro } from './Foto';
import {
  type Formulario,
  formularioDe,
  leerFormulario,
  type MiembroEditable,
} from './reglas/miembroEditable';
import { agregarMiembro, cambiarMiembro, type Lugares, subirFoto } from './servidor';

interface Props {
  empresaId: string;
  /** Null adds somebody. */
  miembro: MiembroEditable | null;
  lugares: Lugares;
  alGuardar: () => Promise<unknown>;
  alCerrar: () => void;
}

export function HojaDeMiembro({ empresaId, miembro, lugares, alGuardar, alCerrar }: Props) {
  const [id] = useState(() => miembro?.id ?? uuid());
  const [f, setF] = useState(() => formularioDe(miembro));
  const [fotoNueva, setFotoNueva] = useState<string | null>(null);
  const cambiar = (cambios: Partial<Formulario>) => setF((antes) => ({ ...antes, ...cambios }));

  const guardar = useAccion(
    async (columnas: Omit<Nueva<'company_users'>, 'company_id'>) => {
      let sinFoto: string | undefined;
      // A photo that fails does not stop the rest: the stored one stays.
      const avatar_url = fotoNueva
        ? await subirFoto(empresaId, fotoNueva).catch((error) => {
            sinFoto = mensajeDe(error, 'Inténtalo con otra imagen.');
            return undefined;
          })
        : undefined;
      if (miembro) await cambiarMiembro(id, { ...columnas, avatar_url });
      else await agregarMiembro({ ...columnas, avatar_url, id, company_id: empresaId });
      await alGuardar();
      return sinFoto;
    },
    {
      alTerminar: (sinFoto) => {
        alCerrar();
        if (sinFoto) showAlert('Se guardó, pero sin la foto nueva', sinFoto);
        if (!miembro)
          showAlert(
            `${primerasPalabras(f.full_name)} ya puede entrar`,
            `Dile que abra Quintavela, toque «Iniciar sesión» y escriba ${f.email.trim().toLowerCase()}: ahí le llega su código.`,
          );
      },
      alFallar: (mensaje) => showAlert('Error', mensaje),
    },
  );
  const handleSave = () => {
    const leido = leerFormulario(f, new Date());
    if (leido.ok) guardar.hacer(leido.columnas);
    else showAlert(leido.titulo, leido.mensaje);
  };

  return (
    <Hoja
      visible
      conCampos
      alCerrar={() => guardar.ocupado || alCerrar()}
      icono="persona"
      color="violeta"
      titulo={miembro ? `Editar a ${primerasPalabras(miembro.full_name)}` : 'Agregar al equipo'}
      detalle={miembro ? undefined : 'Le llega un código a su correo para entrar.'}
    >
      <FotoDelMiembro foto={fotoNueva ?? miembro?.avatar_url ?? null} alElegir={setFotoNueva} />
      <CamposDeLaPersona f={f} cambiar={cambiar} lugares={lugares} />
      <CamposDelSueldo f={f} cambiar={cambiar} />
      <CancelarO
        accion={miembro ? 'Guardar' : 'Agregar'}
        ocupado={guardar.ocupado}
        alHacer={handleSave}
        alCancelar={alCerrar}
      />
    </Hoja>
  );
}

import { useEffect, useState } from 'react';
import { versionDeEstaApp } from '@/lib/actualizacion/version';
import { llamar } from '@/lib/api/invocar';
import { CORREO_DE_SOPORTE } from '@/lib/config';
import { abrirEnlace } from '@/lib/device/abrirEnlace';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { useProfileStore } from '@/stores/useProfileStore';

/** After this the mail app is the faster way. */
const PLAZO_MS = 15_000;

/** True when the backend took it; else it is handed to the mail app. Throws when that can't open. */
async function mandarConsulta(correo: string, mensaje: string): Promise<boolean> {
  const { company, profile } = useProfileStore.getState();
  const version = versionDeEstaApp();
  const { cuerpo, error } = await llamar(
    'support-request',
    {
      message: mensaje.trim(),
      userEmail: correo.trim(),
      companyName: company?.legal_name || 'Sin empresa',
      companyId: company?.id ?? null,
      userId: profile?.id ?? null,
      phone: profile?.phone || null,
      version,
    },
    PLAZO_MS,
  );
  if (!error && cuerpo?.success) return true;
  const asunto = encodeURIComponent(`Soporte Quintavela — ${company?.legal_name || 'Usuario'}`);
  const texto = encodeURIComponent(`${mensaje}\n\n—\nVersión de la app: ${version}`);
  await abrirEnlace(`mailto:${CORREO_DE_SOPORTE}?subject=${asunto}&body=${texto}`);
  return false;
}

/** A written question to support. The message is kept until the backend has it. */
export function useConsulta() {
  const company = useProfileStore((s) => s.company);
  const [correo, setCorreo] = useState('');
  const [mensaje, setMensaje] = useState('');
  const [enviada, setEnviada] = useState(false);
  useEffect(() => setCorreo((escrito) => escrito || company?.email || ''), [company]);

  const envio = useAccion(() => mandarConsulta(correo, mensaje), {
    alTerminar: (recibida) => {
      setEnviada(recibida);
      if (recibida) setMensaje('');
    },
    alFallar: () => showAlert('Error', `No se pudo enviar. Escríbenos a ${CORREO_DE_SOPORTE}`),
  });

  function handleSendHelp() {
    if (!mensaje.trim()) showAlert('Mensaje requerido', 'Escribe tu consulta o problema.');
    else if (!correo.includes('@'))
      showAlert('Email requerido', 'Necesitamos tu correo para responderte.');
    else envio.hacer();
  }

  return {
    correo,
    setCorreo,
    mensaje,
    setMensaje,
    enviada,
    escribirOtra: () => setEnviada(false),
    enviando: envio.ocupado,
    handleSendHelp,
  };
}

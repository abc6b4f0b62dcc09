import { useEffect, useState } from 'react';
import { versionDeEstaApp } from '@/lib/actualizacion/version';
import { llamar } from '@/lib/api/invocar';
import { CORREO_DE_SOPORTE } from '@/lib/config';
import { abrirEnlace } from '@/lib/device/abrirEnlace';
import { showAlert } from '@/lib/device/showAlert';
import { useAccion } from '@/lib/hooks/useAccion';
import { pareceCorreo } from '@/lib/otp/correo';
import { useProfileStore } from '@/stores/useProfileStore';

/** After this the mail app is the faster way. */
const PLAZO_MS = 15_000;

/** Null when the backend took it; else why not, and the mail app has it. Throws when that can't open. */
async function mandarConsulta(correo: string, mensaje: string): Promise<string | null> {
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
  if (!error && cuerpo?.success) return null;
  const asunto = encodeURIComponent(`Soporte Quintavela — ${company?.legal_name || 'Usuario'}`);
  const texto = encodeURIComponent(`${mensaje}\n\n—\nVersión de la app: ${version}`);
  await abrirEnlace(`mailto:${CORREO_DE_SOPORTE}?subject=${asunto}&body=${texto}`);
  return String(cuerpo?.error ?? 'No pudimos recibirla desde aquí.');
}

/** A written question to support. The message is kept until the backend has it. */
export function useConsulta() {
  const company = useProfileStore((s) => s.company);
  const [correo, setCorreo] = useState('');
  const [mensaje, setMensaje] = useState('');
  const [enviada, setEnviada] = useState(false);
  /** Why the mail app has to send it. */
  const [porCorreo, setPorCorreo] = useState<string | null>(null);
  useEffect(() => setCorreo((escrito) => escrito || company?.email || ''), [company]);

  const envio = useAccion(() => mandarConsulta(correo, mensaje), {
    alTerminar: (reparo) => {
      setPorCorreo(reparo);
      if (reparo) return;
      setEnviada(true);
      setMensaje('');
    },
    alFallar: () => showAlert('Error', `No se pudo enviar. Escríbenos a ${CORREO_DE_SOPORTE}`),
  });

  function handleSendHelp() {
    if (!mensaje.trim()) showAlert('Mensaje requerido', 'Escribe tu consulta o problema.');
    else if (!pareceCorreo(correo))
      showAlert('Email requerido', 'Necesitamos tu correo para responderte.');
    else envio.hacer();
  }

  return {
    correo,
    setCorreo,
    mensaje,
    setMensaje,
    enviada,
    porCorreo,
    escribirOtra: () => setEnviada(false),
    enviando: envio.ocupado,
    handleSendHelp,
  };
}

/*
 * Draws the invoice head from the form as it stands. A line appears once its step is reached or
 * its data exists, with a blank bar until then; the contact line waits for the last step. The step
 * numbers follow the order of GRUPOS, so reordering the groups means changing them here.
 */
import { Boleta, BoletaLinea, BoletaNombre, BoletaVacia } from '@/ui/onboarding';
import { telefonoConGuion } from './CamposDeContacto';
import type { FormularioDeEmpresa } from './reglas/formulario';

interface Props {
  datos: FormularioDeEmpresa;
  /** Step of the registration, from 0; its own line is lit. */
  paso: number;
}

/** The head of an invoice, growing with the registration. */
export function VistaPrevia({ datos, paso }: Props) {
  // From the most precise part to the widest, leaving out blanks: 'Calle 1', '', 'San Salvador
  // Centro', 'San Salvador' gives 'Calle 1, San Salvador Centro, San Salvador'.
  const lugar = [datos.address, datos.distrito, datos.municipality, datos.department]
    .map((parte) => parte.trim())
    .filter(Boolean)
    .join(', ');
  // An informal business puts false in second place, and juntas drops it along with its separator.
  const numeros = [
    `NIT ${datos.nit || '—'}`,
    datos.identidad === 'formal' && `NRC ${datos.nrc || '—'}`,
  ];
  const contacto = [`Tel. +503 ${telefonoConGuion(datos.phone) || '—'}`, datos.email.trim()];
  const juntas = (partes: (string | false)[]) => partes.filter(Boolean).join(' · ');
  return (
    <Boleta titulo="Así sale en tus facturas">
      <BoletaNombre>{datos.legalName.trim() || 'Tu negocio'}</BoletaNombre>
      {!!datos.commercialName.trim() && (
        <BoletaLinea nuevo={paso === 0}>{datos.commercialName.trim()}</BoletaLinea>
      )}
      {paso >= 1 || datos.nit ? (
        <BoletaLinea nuevo={paso === 1}>{juntas(numeros)}</BoletaLinea>
      ) : (
        <BoletaVacia ancho="72%" />
      )}
      {paso >= 2 || datos.giro ? (
        <BoletaLinea nuevo={paso === 2}>{datos.giro || 'Tu actividad'}</BoletaLinea>
      ) : (
        <BoletaVacia ancho="88%" />
      )}
      {paso >= 3 || lugar ? (
        <BoletaLinea nuevo={paso === 3}>{lugar || 'Tu dirección'}</BoletaLinea>
      ) : (
        <BoletaVacia ancho="60%" />
      )}
      {paso === 4 && <BoletaLinea nuevo>{juntas(contacto)}</BoletaLinea>}
    </Boleta>
  );
}

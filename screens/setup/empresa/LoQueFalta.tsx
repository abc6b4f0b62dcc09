/*
 * Lists what the entered data still lacks for invoicing, as a notice that blocks nothing.
 */
import { loQueFaltaParaFacturar } from '@/lib/fiscal/emisor/loQueFaltaParaFacturar';
import { Fuerte, Nota, Tarjeta } from '@/ui/onboarding';
import { type FormularioDeEmpresa, filaDeEmpresa } from './reglas/formulario';

/** The business can be stored without these; an invoice can't go out. */
export function LoQueFalta({ datos }: { datos: FormularioDeEmpresa }) {
  // Checks the row built by filaDeEmpresa, the same conversion used for saving, so the notice
  // judges what would be stored.
  const faltas = loQueFaltaParaFacturar(filaDeEmpresa(datos));
  if (!faltas.length) return null;
  return (
    <Tarjeta>
      <Nota icono="info" style={{ marginTop: 0 }}>
        <Fuerte>Puedes seguir, pero para facturar te falta:</Fuerte>
        {faltas.map((falta) => `\n· ${falta}`)}
      </Nota>
    </Tarjeta>
  );
}

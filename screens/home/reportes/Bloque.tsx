import { createContext, type ReactNode, useContext } from 'react';
import { Cargando, Chico, NoCargo, Sec } from '@/ui';

/** Reads the whole report again. */
export const Reintentar = createContext(() => {});

interface PropsDeLeido<T> {
  /** Undefined while it is read, null when that failed. */
  datos: T | null | undefined;
  /** Said in place of an empty list. */
  vacio?: string;
  children: (datos: T) => ReactNode;
}

/** A block's body, or why there is none. */
export function Leido<T>({ datos, vacio, children }: PropsDeLeido<T>) {
  const reintentar = useContext(Reintentar);
  if (datos === undefined) return <Cargando alto={72} />;
  if (datos === null)
    return <NoCargo alReintentar={reintentar}>Intenta de nuevo más tarde.</NoCargo>;
  return vacio && Array.isArray(datos) && datos.length === 0 ? (
    <Chico>{vacio}</Chico>
  ) : (
    children(datos)
  );
}

export const Titulo = ({ titulo, nota }: { titulo: string; nota?: string }) => (
  <Sec titulo={titulo} derecha={!!nota && <Chico>{nota}</Chico>} />
);

/** A section of the report that is read by itself. */
export function Bloque<T>({
  titulo,
  nota,
  ...cuerpo
}: PropsDeLeido<T> & { titulo: string; nota?: string }) {
  return (
    <>
      <Titulo titulo={titulo} nota={nota} />
      <Leido {...cuerpo} />
    </>
  );
}

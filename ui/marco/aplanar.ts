import { Children, cloneElement, Fragment, isValidElement, type ReactNode } from 'react';

/**
 * The drawn children in order, with fragments at any depth replaced by what they hold. Each element
 * has a key that no other has, and keeps it when a neighbour comes or goes.
 */
export function aplanar(hijos: ReactNode): ReactNode[] {
  return Children.toArray(hijos).flatMap((hijo): ReactNode[] => {
    // What `{texto && <Fila />}` leaves of an empty text.
    if (hijo === '') return [];
    if (!isValidElement<{ children?: ReactNode }>(hijo) || hijo.type !== Fragment) return [hijo];
    return aplanar(hijo.props.children).map((dentro) =>
      isValidElement(dentro) ? cloneElement(dentro, { key: `${hijo.key}${dentro.key}` }) : dentro,
    );
  });
}

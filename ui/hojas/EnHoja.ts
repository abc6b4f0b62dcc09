import { createContext } from 'react';

/** A sheet's ground is the colour that controls have on a screen: on it they take a lighter one. */
export const EnHoja = createContext(false);

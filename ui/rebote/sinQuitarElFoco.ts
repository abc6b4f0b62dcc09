/** Props of what covers a place: a phone's keyboard stays up by itself. */
export const sinQuitarElFoco = {};

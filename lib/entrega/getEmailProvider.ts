const PROVEEDORES: Readonly<Record<string, string>> = {
  'gmail.com': 'Gmail',
  'outlook.com': 'Outlook',
  'hotmail.com': 'Outlook',
  'yahoo.com': 'Yahoo',
  'icloud.com': 'iCloud',
  'me.com': 'iCloud',
};

/** The name that people know a mailbox by; "Email" for a domain of one's own. */
export const getEmailProvider = (correo: string): string =>
  PROVEEDORES[correo.split('@')[1]?.trim().toLowerCase() ?? ''] ?? 'Email';

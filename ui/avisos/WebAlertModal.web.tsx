/*
 * Shows alerts in the browser as modal dialogs fed by a subscription to `alertService`. Each alert
 * that arrives joins a list under an id of its own, and each entry becomes a dialog. An answer
 * travels back up from the dialog, which lets only the first one through, to the list, which drops
 * the entry and then runs the button's handler. The component must be mounted for alerts to
 * appear.
 */
import { useEffect, useRef, useState } from 'react';
import { Modal, ScrollView, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { type Alerta, alertService, type BotonDeAlerta } from '@/lib/device/alertService';
import { Boton } from '../controles/Boton';
import { SinRebote } from '../rebote/SinRebote';
import { useCederElPaso } from '../rebote/useCederElPaso';
import { app, letra } from '../tokens';

/** Draws the alerts of `showAlert`, the newest on top, above every sheet. */
export function WebAlertModal() {
  const [alertas, setAlertas] = useState<(Alerta & { id: number })[]>([]);
  const siguiente = useRef(0);
  // The arrow returns the result of `subscribe`, which React takes as the clean-up. The empty
  // dependencies keep it to one subscription per mount.
  useEffect(
    () =>
      alertService.subscribe((alerta) => {
        // Ids start at 1 and are not reused, so as a key each one keeps a dialog's own refs with
        // it when another dialog closes.
        const id = ++siguiente.current;
        // An empty message clears every open alert.
        setAlertas((antes) => (alerta ? [...antes, { ...alerta, id }] : []));
      }),
    [],
  );
  return alertas.map(({ id, ...alerta }) => (
    <Dialogo
      key={id}
      {...alerta}
      alResponder={(boton) => {
        // The entry goes before the handler runs, so a handler that throws leaves no dialog
        // behind, and one that raises another alert adds it to the remaining list.
        setAlertas((antes) => antes.filter((otra) => otra.id !== id));
        boton.onPress?.();
      }}
    />
  ));
}

/**
 * Looked up by the button's `style`, with "default" when it has none. A lone button is drawn as
 * "primario" whatever its style.
 */
const VARIANTES = { default: 'primario', cancel: 'texto', destructive: 'peligro' } as const;

function Dialogo({
  title,
  message,
  buttons,
  alResponder,
}: Alerta & { alResponder: (boton: BotonDeAlerta) => void }) {
  const pie = useRef<View>(null);
  // A ref changes at once, without waiting for a render, so a double click or Escape right after a
  // press cannot answer twice.
  const respondida = useRef(false);
  const responder = (boton: BotonDeAlerta) => {
    if (respondida.current) return;
    respondida.current = true;
    alResponder(boton);
  };
  // Escape cancels; an alert with a single button has nothing else to answer.
  const cancelar =
    buttons.find((boton) => boton.style === 'cancel') ?? (buttons.length === 1 && buttons[0]);
  // The way out stands last, as in the kit's own dialogs.
  const enOrden = [
    ...buttons.filter((boton) => boton.style !== 'cancel'),
    ...buttons.filter((boton) => boton.style === 'cancel'),
  ];

  useCederElPaso();
  // The Enter key must not delete anything by itself: the focus begins on the way out.
  useEffect(() => {
    // In browsers a view's ref is its DOM node, hence the cast.
    const botones = (pie.current as unknown as HTMLElement).querySelectorAll('button');
    const peligra = buttons.some((boton) => boton.style === 'destructive');
    // Relies on `enOrden`: for a destructive "Borrar" and a cancel "No" the drawn order is Borrar,
    // No, and index 1 takes the focus. Without a destructive button it is index 0.
    botones[peligra ? botones.length - 1 : 0]?.focus();
  }, [buttons]);

  // With several buttons and no cancel one, `cancelar` is false: Escape does nothing and a button
  // must be pressed.
  return (
    <Modal transparent animationType="none" onRequestClose={() => cancelar && responder(cancelar)}>
      <View style={e.fondo}>
        <View role="alertdialog" aria-modal aria-label={title} style={e.caja}>
          <ScrollView style={e.cuerpo}>
            <Text accessibilityRole="header" style={letra.h2}>
              {title}
            </Text>
            {!!message && <Text style={[letra.bajada, e.mensaje]}>{message}</Text>}
          </ScrollView>
          <View ref={pie} style={e.botones}>
            {enOrden.map((boton, i) => (
              <Boton
                key={i}
                tamano="m"
                variante={buttons.length === 1 ? 'primario' : VARIANTES[boton.style ?? 'default']}
                onPress={() => responder(boton)}
              >
                {boton.text ?? 'OK'}
              </Boton>
            ))}
          </View>
        </View>
        <SinRebote />
      </View>
    </Modal>
  );
}

/**
 * Keyframes in a style are specific to the web, so the cast gets them past the native type.
 */
const entrada = {
  animationKeyframes: { from: { opacity: 0 }, to: { opacity: 1 } },
  animationDuration: '140ms',
} as unknown as ViewStyle;

/**
 * The box never outgrows the padded backdrop, and a long message scrolls inside it.
 */
const e = StyleSheet.create({
  fondo: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 24,
    backgroundColor: 'rgba(2,4,3,0.6)',
    ...entrada,
  },
  caja: {
    width: '100%',
    maxWidth: 380,
    maxHeight: '100%',
    padding: 22,
    paddingBottom: 18,
    borderRadius: 28,
    borderWidth: 1,
    borderColor: app.linea2,
    backgroundColor: app.s2,
    boxShadow: '0px 30px 70px -20px rgba(0,0,0,0.9)',
  },
  cuerpo: { flexGrow: 0 },
  mensaje: { marginTop: 8 },
  botones: { gap: 8, marginTop: 20 },
});

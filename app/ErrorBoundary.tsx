/*
 * Stands between the app and a blank screen when rendering fails. React first asks
 * getDerivedStateFromError for the new state, which swaps the children for the apology, and then
 * calls componentDidCatch to report the error. Failures in event handlers or in promises do not
 * pass through here, since React boundaries do not catch them.
 */
import { Component, type ErrorInfo, type ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { quitarMarcaDeLaPagina } from '@/lib/device/splashNativo';
import { Sentry } from '@/lib/sentry';
import { colors } from '@/ui/older/tokens';

interface Estado {
  hasError: boolean;
  error: Error | null;
}

/**
 * Both the initial state and the one that the retry button restores.
 */
const SIN_FALLA: Estado = { hasError: false, error: null };

/** Catches what fails while the app draws; its button starts the content anew. */
export class ErrorBoundary extends Component<{ children: ReactNode }, Estado> {
  state = SIN_FALLA;

  /**
   * Must stay free of side effects, as React calls it while rendering; reporting belongs in
   * componentDidCatch.
   */
  static getDerivedStateFromError(error: Error): Estado {
    return { hasError: true, error };
  }

  /**
   * The content clears the splash on its first layout, which an early failure never reaches, so
   * the page's mark is removed here too.
   */
  componentDidCatch(error: Error, { componentStack }: ErrorInfo) {
    quitarMarcaDeLaPagina();
    Sentry.captureException(error, {
      contexts: { react: { componentStack } },
      tags: { layer: 'root' },
    });
  }

  /**
   * React unmounted the failed tree, so clearing the state mounts the children afresh, with new
   * state and effects. If they fail again, the apology returns. As an arrow property it keeps its
   * "this" when passed to onPress.
   */
  handleReload = () => this.setState(SIN_FALLA);

  render() {
    if (!this.state.hasError) return this.props.children;
    return (
      <View style={estilos.fondo}>
        <View style={estilos.columna}>
          <Text style={estilos.cara}>😔</Text>
          <Text style={estilos.titulo}>¡Oops! Algo salió mal</Text>
          <Text style={estilos.texto}>
            La aplicación encontró un error inesperado. No te preocupes, tus datos están seguros.
          </Text>
          <Pressable accessibilityRole="button" onPress={this.handleReload} style={estilos.boton}>
            <Text style={estilos.enElBoton}>Reintentar</Text>
          </Pressable>
          <Text style={estilos.pista}>
            Si el problema persiste, cierra y vuelve a abrir la aplicación.
          </Text>
        </View>
      </View>
    );
  }
}

const estilos = StyleSheet.create({
  fondo: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 24,
    backgroundColor: colors.background.primary,
  },
  columna: { maxWidth: 400, alignItems: 'center', gap: 16 },
  cara: { fontSize: 64 },
  titulo: { fontSize: 24, fontWeight: 'bold', textAlign: 'center', color: colors.text.primary },
  texto: { fontSize: 16, lineHeight: 24, textAlign: 'center', color: colors.text.secondary },
  boton: {
    marginTop: 16,
    paddingVertical: 12,
    paddingHorizontal: 32,
    borderRadius: 12,
    backgroundColor: colors.primary[500],
  },
  enElBoton: { fontSize: 16, fontWeight: '600', color: '#FFFFFF' },
  pista: { fontSize: 12, textAlign: 'center', color: colors.text.tertiary },
});

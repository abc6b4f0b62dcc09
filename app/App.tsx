import { NavigationContainer } from '@react-navigation/native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { navegacionRaiz } from '@/lib/navegacion';
import { RootNavigator } from './RootNavigator';

export function App() {
  return (
    <SafeAreaProvider>
      <NavigationContainer ref={navegacionRaiz}>
        <RootNavigator />
      </NavigationContainer>
    </SafeAreaProvider>
  );
}

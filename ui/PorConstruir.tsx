import { useNavigation } from '@react-navigation/native';
import { Pressable, Text, View } from 'react-native';

/** What a route shows until its own screen is built. */
export function PorConstruir({ ruta }: { ruta: string }) {
  const navigation = useNavigation();
  return (
    <View
      style={{
        flex: 1,
        backgroundColor: '#05080A',
        alignItems: 'center',
        justifyContent: 'center',
      }}
    >
      <Text style={{ color: '#F2F6F3', fontSize: 20 }}>Esta parte llega pronto</Text>
      <Text style={{ color: '#A7B5AD', marginTop: 8 }}>{ruta}</Text>
      {navigation.canGoBack() && (
        <Pressable
          accessibilityRole="button"
          onPress={() => navigation.goBack()}
          style={{ padding: 16 }}
        >
          <Text style={{ color: '#4BE38A' }}>Volver</Text>
        </Pressable>
      )}
    </View>
  );
}

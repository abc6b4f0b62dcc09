/**
 * Changes the generated Android project so that the phone can act as an NFC card. Three steps are
 * chained: the NFC permission, the service and feature in the manifest, and a resource file with
 * the list of ids. The manifest names that file, so the two must agree.
 */
const { mkdirSync, writeFileSync } = require('node:fs');
const { join } = require('node:path');
const { AndroidConfig, withAndroidManifest, withDangerousMod } = require('expo/config-plugins');

const FUNCION = 'android.hardware.nfc.hce';
const SERVICIO = 'com.reactnativehce.services.CardService';

/** The id under which readers ask for a type 4 tag. */
const LISTA = `<host-apdu-service xmlns:android="http://schemas.android.com/apk/res/android"
  android:description="@string/app_name" android:requireDeviceUnlock="false">
  <aid-group android:category="other" android:description="@string/app_name">
    <aid-filter android:name="D2760000850101" />
  </aid-group>
</host-apdu-service>
`;

/**
 * Builds an entry in the shape of parsed XML, where "$" holds the attributes.
 */
const nodo = (name, otros = {}) => ({ $: { 'android:name': name, ...otros } });
/**
 * Replaces the entry of the same name instead of adding a second, so preparing an existing project
 * again leaves one service and not two. A missing list counts as empty.
 */
const con = (nodos = [], nuevo) => [
  ...nodos.filter(({ $ }) => $['android:name'] !== nuevo.$['android:name']),
  nuevo,
];

function declarar(config) {
  const { manifest } = config.modResults;
  const aplicacion = AndroidConfig.Manifest.getMainApplicationOrThrow(config.modResults);
  // Phones without NFC install the app all the same.
  manifest['uses-feature'] = con(
    manifest['uses-feature'],
    nodo(FUNCION, { 'android:required': 'false' }),
  );
  // The service is exported because the system's NFC service calls it from outside, and the
  // permission keeps other apps from binding to it.
  aplicacion.service = con(aplicacion.service, {
    ...nodo(SERVICIO, {
      'android:exported': 'true',
      // Switched on only while a charge waits.
      'android:enabled': 'false',
      'android:permission': 'android.permission.BIND_NFC_SERVICE',
    }),
    'intent-filter': [
      {
        action: [nodo('android.nfc.cardemulation.action.HOST_APDU_SERVICE')],
        category: [nodo('android.intent.category.DEFAULT')],
      },
    ],
    'meta-data': [
      nodo('android.nfc.cardemulation.host_apdu_service', { 'android:resource': '@xml/aid_list' }),
    ],
  });
  return config;
}

function escribirLista(config) {
  const carpeta = join(config.modRequest.platformProjectRoot, 'app/src/main/res/xml');
  mkdirSync(carpeta, { recursive: true });
  writeFileSync(join(carpeta, 'aid_list.xml'), LISTA);
  return config;
}

/** Config plugin: lets the Android app present a pay link as an NFC tag. */
module.exports = (config) =>
  withDangerousMod(
    withAndroidManifest(
      AndroidConfig.Permissions.withPermissions(config, ['android.permission.NFC']),
      declarar,
    ),
    ['android', escribirLista],
  );

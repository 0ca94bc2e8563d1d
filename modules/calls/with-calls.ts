import { AndroidConfig, type ConfigPlugin, withAndroidManifest, withStringsXml } from "expo/config-plugins";

/** Texts of react-native-webrtc's notification while the screen is shared. */
const TEXTS = {
  media_projection_notification_title: "Показ экрана",
  media_projection_notification_text: "Собеседники видят ваш экран",
  ongoing_notification_channel_name: "Показ экрана",
};

/** What the module can't set for the app: how its main activity behaves, and another library's texts. */
export const withCalls: ConfigPlugin = (plain) => {
  const withPip = withAndroidManifest(plain, (mod) => {
    const activity = AndroidConfig.Manifest.getMainActivityOrThrow(mod.modResults);
    activity.$["android:supportsPictureInPicture"] = "true";
    // Letters made larger in the settings would else end all screens, that of a call too, and the phone's speech.
    activity.$["android:configChanges"] += "|fontScale";
    return mod;
  });
  return withStringsXml(withPip, (mod) => {
    const items = Object.entries(TEXTS).map(([name, value]) =>
      AndroidConfig.Resources.buildResourceItem({ name, value }),
    );
    mod.modResults = AndroidConfig.Strings.setStringItem(items, mod.modResults);
    return mod;
  });
};

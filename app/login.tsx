import { ScrollView, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { buildStamp, buildStampLabel } from "@/account/build-stamp";
import { ProviderButton } from "@/account/ui/provider-button";
import { useLogin } from "@/account/use-login";
import type { SignInProvider } from "@/shell/session/session-context";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { WebPortalButton } from "@/shell/ui/web-portal-button";

const PROVIDERS = [
  { id: "google", mark: "G", label: "Войти через Google" },
  { id: "yandex", mark: "Я", label: "Войти через Яндекс" },
] as const satisfies { id: SignInProvider; mark: string; label: string }[];

export default function LoginScreen() {
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  const { leavingFor, error, start } = useLogin();
  const stamp = buildStampLabel(buildStamp());
  return (
    <View style={[styles.screen, { backgroundColor: colors.bg0 }]}>
      <WebPortalButton />
      <ScrollView
        contentContainerStyle={[
          styles.content,
          { paddingTop: insets.top + 72, paddingBottom: insets.bottom + 32 },
        ]}
      >
        <View style={styles.intro}>
          <Text style={[styles.brand, { color: colors.magenta }]}>Talinkora</Text>
          <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
            Войти в свой аккаунт
          </Text>
          <Text style={[styles.hint, { color: colors.text1 }]}>
            Тот же аккаунт, что и на сайте. Откроется браузер, после входа вы вернётесь сюда.
          </Text>
        </View>
        <View style={styles.providers}>
          {PROVIDERS.map(({ id, mark, label }) => (
            <ProviderButton
              key={id}
              mark={mark}
              label={label}
              busy={leavingFor === id}
              disabled={leavingFor !== null}
              onPress={() => start(id)}
            />
          ))}
        </View>
        {stamp ? <Text style={[styles.stamp, { color: colors.text2 }]}>{stamp}</Text> : null}
        {error ? (
          <Text
            role="alert"
            accessibilityLiveRegion="polite"
            style={[styles.error, { color: colors.magenta }]}
          >
            {error}
          </Text>
        ) : null}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  content: {
    flexGrow: 1,
    width: "100%",
    maxWidth: 440,
    alignSelf: "center",
    justifyContent: "center",
    paddingHorizontal: 24,
    gap: 20,
  },
  intro: { gap: 12, marginBottom: 12 },
  brand: {
    fontFamily: fonts.displayBold,
    fontSize: 15,
    lineHeight: 20,
    letterSpacing: 3,
    textTransform: "uppercase",
  },
  title: { fontFamily: fonts.displayBold, fontSize: 28, lineHeight: 38 },
  hint: { fontFamily: fonts.body, fontSize: 17, lineHeight: 26 },
  providers: { gap: 12 },
  stamp: { fontFamily: fonts.mono, fontSize: 12, lineHeight: 16 },
  error: { fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 22 },
});

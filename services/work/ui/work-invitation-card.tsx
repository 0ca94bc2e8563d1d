import { ActivityIndicator, ScrollView, StyleSheet, Text } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { useWorkInvitation } from "../use-work-invitation";

import { Card } from "@/shell/ui/card";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** Lets the member into a work space. The way out is the system's own. */
export function WorkInvitationCard({ token }: { token: string }) {
  const { colors } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  const { invitation, isOpen, accepting, error, accept } = useWorkInvitation(token);
  const title = [styles.title, { color: colors.text0 }];
  const text = [styles.text, { color: colors.text1 }];
  return (
    <ScrollView
      style={{ backgroundColor: colors.bg0 }}
      contentContainerStyle={[styles.content, { paddingTop: top + 120, paddingBottom: bottom + 24 }]}
    >
      <Card style={styles.card}>
        {isOpen ? (
          <Text
            role="heading"
            accessibilityLiveRegion="polite"
            style={[styles.open, { color: colors.text0 }]}
          >
            Доступ к рабочей среде открыт. Теперь вы можете создавать задачи на доске под этим аккаунтом.
          </Text>
        ) : invitation ? (
          <>
            <Text role="heading" style={title}>
              {invitation.spaceName}
            </Text>
            <Text style={text}>Примите приглашение под текущим аккаунтом приложения.</Text>
            <PrimaryButton
              label={accepting ? "Принимаем…" : "Принять приглашение"}
              disabled={accepting}
              onPress={accept}
            />
          </>
        ) : error === null ? (
          <ActivityIndicator
            accessibilityLabel="Загрузка"
            size="large"
            color={colors.magenta}
            style={styles.spinner}
          />
        ) : null}
        {error === null ? null : (
          <Text role="alert" accessibilityLiveRegion="polite" style={text}>
            {error}
          </Text>
        )}
      </Card>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  // From the top down: a refusal beneath the button must not move it.
  content: { paddingHorizontal: 16 },
  card: { width: "100%", maxWidth: 440, alignSelf: "center", paddingVertical: 24, gap: 20 },
  spinner: { minHeight: 166 },
  title: { fontFamily: fonts.displayBold, fontSize: 22, lineHeight: 30 },
  text: { fontFamily: fonts.body, fontSize: 16, lineHeight: 24 },
  open: { fontFamily: fonts.bodySemiBold, fontSize: 17, lineHeight: 26 },
});

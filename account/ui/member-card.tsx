import { router } from "expo-router";
import { StyleSheet, Text, View } from "react-native";

import { accountEmailLabel } from "../identities";

import { useSession } from "@/shell/session/session-context";
import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { LinkCard } from "@/shell/ui/link-card";
import { fonts } from "@/shell/ui/theme";
import { useNameLines } from "@/shell/ui/use-name-lines";
import { useTheme } from "@/shell/ui/use-theme";

/** Who the member is to others; it leads to where that is changed. */
export function MemberCard({ placeholderEmail }: { placeholderEmail: boolean }) {
  const { colors } = useTheme();
  const nameLines = useNameLines();
  const { user } = useSession();
  const email = accountEmailLabel(user?.email, placeholderEmail);
  return (
    <LinkCard
      label={`Профиль, ${user?.displayName ?? "аккаунт"}`}
      hint="Имя, духовное имя, фотография и рассказ о себе"
      onPress={() => router.navigate("/profile")}
    >
      <View style={styles.member}>
        <ChatAvatar id={user?.id ?? "me"} name={user?.displayName ?? "Аккаунт"} uri={user?.avatarUrl} />
        <View style={styles.texts}>
          <Text numberOfLines={nameLines} style={[styles.name, { color: colors.text0 }]}>
            {user?.displayName ?? "Аккаунт"}
          </Text>
          {email === null ? null : (
            <Text
              numberOfLines={nameLines}
              style={[styles.line, { color: placeholderEmail ? colors.text2 : colors.text1 }]}
            >
              {email}
            </Text>
          )}
          <Text style={[styles.line, { color: colors.text1 }]}>Имя, фотография, о себе</Text>
        </View>
      </View>
    </LinkCard>
  );
}

const styles = StyleSheet.create({
  member: { flexDirection: "row", alignItems: "center", gap: 14, paddingVertical: 4 },
  texts: { flex: 1, gap: 2 },
  name: { fontFamily: fonts.bodyBold, fontSize: 17, lineHeight: 24 },
  line: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
});

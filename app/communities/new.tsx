import { router, Stack } from "expo-router";
import { useRef } from "react";
import { StyleSheet, Text, View, type TextInput } from "react-native";

import { isUnnamed } from "@/people/communities/community-draft";
import { CommunityForm } from "@/people/communities/ui/community-form";
import { useNewCommunity } from "@/people/communities/use-new-community";
import { CentredText } from "@/shell/ui/centred-text";
import { FormPage } from "@/shell/ui/form-page";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** For the found places. */
const ROOM_BELOW_FIELD = 160;

export default function NewCommunityScreen() {
  const nameField = useRef<TextInput>(null);
  const community = useNewCommunity();
  const { form, message, sending, submit, sentName } = community;
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Новая община" }} />
      {sentName === null ? (
        <FormPage
          roomBelowField={ROOM_BELOW_FIELD}
          message={message}
          footer={
            <PrimaryButton
              label="Отправить на проверку"
              busy={sending}
              onPress={() => {
                submit();
                // What is missing may have been scrolled away.
                if (isUnnamed(form)) nameField.current?.focus();
              }}
            />
          }
        >
          <CommunityForm community={community} nameField={nameField} />
        </FormPage>
      ) : (
        <SentNotice name={sentName} />
      )}
    </>
  );
}

function SentNotice({ name }: { name: string }) {
  const { colors } = useTheme();
  return (
    <View style={styles.sent}>
      <Text role="heading" style={[styles.heading, { color: colors.text0 }]}>
        Заявка отправлена
      </Text>
      <CentredText accessibilityLiveRegion="polite" style={[styles.text, { color: colors.text1 }]}>
        {`«${name}» увидит администрация портала. Пока карточку не подтвердят, общины нет в справочнике, и беседы в ней не видны. Вы уже её владелец.`}
      </CentredText>
      <PrimaryButton label="Готово" onPress={() => router.back()} />
    </View>
  );
}

const styles = StyleSheet.create({
  sent: { flex: 1, justifyContent: "center", gap: 16, padding: 24 },
  heading: { fontFamily: fonts.displayBold, fontSize: 22, lineHeight: 30, textAlign: "center" },
  text: { fontFamily: fonts.body, fontSize: 16, lineHeight: 24 },
});

/*
 * Shows a fixed confirmation that the product went off for checking, with two ways to go on. It
 * holds no state and sends nothing: both buttons call handlers from the parent, which decides
 * where they lead.
 */
import { StyleSheet, Text } from "react-native";

import { Button } from "@/shell/ui/button";
import { Card } from "@/shell/ui/card";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { onScanner: () => void; onHistory: () => void };

/** What happens to the product from here on. */
export function LabelProductSent({ onScanner, onHistory }: Props) {
  const { colors } = useTheme();
  // The polite live region lets a screen reader announce the card when it appears, without cutting
  // off what is being spoken. The border takes the success colour, while the texts keep the
  // ordinary ones.
  return (
    <Card aria-live="polite" style={[styles.card, { borderColor: colors.success }]}>
      <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
        Отправлено на проверку
      </Text>
      <Text style={[styles.text, { color: colors.text1 }]}>
        Сверим продукт с открытыми источниками и пришлём ответ в уведомления. Если что-то не сойдётся,
        карточку посмотрит модератор: чужой состав с опечаткой молча отвечал бы неправдой всем. Ваш ответ уже
        выше.
      </Text>
      <PrimaryButton label="Готово, вернуться к сканеру" onPress={onScanner} />
      <Button label="К моим проверкам" onPress={onHistory} />
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: 12 },
  title: { fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 22 },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});

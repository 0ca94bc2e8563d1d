import { StyleSheet, Text } from "react-native";

import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { useCameraAccess } from "@/wellness/camera-access";
import { EyeAssistant } from "@/wellness/eye/ui/eye-assistant";
import { useEyeLoop } from "@/wellness/eye/use-eye-loop";
import { CameraGate } from "@/wellness/ui/camera-gate";
import { SectionPage } from "@/wellness/ui/section-page";

export default function WellnessEyeScreen() {
  const { colors } = useTheme();
  const { access, request } = useCameraAccess();
  const loop = useEyeLoop(access === "granted");
  if (access === "granted") return <EyeAssistant loop={loop} />;
  return (
    <SectionPage
      title="Третий глаз"
      about={
        <Text style={[styles.about, { color: colors.text1 }]}>
          Помощник для тех, кто плохо видит: камера смотрит, телефон говорит вслух — номер автобуса на
          остановке, товар и цену в магазине, что перед вами. Подсказывает, но не заменяет трость и не годится
          для перехода дороги.
        </Text>
      }
    >
      <CameraGate access={access} purpose="eye" onRequest={request} />
    </SectionPage>
  );
}

const styles = StyleSheet.create({ about: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 } });

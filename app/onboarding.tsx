import { Stack } from "expo-router";
import { ScrollView, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { useOnboardingGate } from "@/account/onboarding/onboarding-gate";
import { asksLineage } from "@/account/onboarding/onboarding-model";
import { AboutYouCard, YourPathCard } from "@/account/onboarding/ui/questionnaire-cards";
import { useQuestionnaire } from "@/account/onboarding/use-questionnaire";
import { InlineError } from "@/shell/ui/inline-error";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { RetryButton } from "@/shell/ui/retry-button";
import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

export default function OnboardingScreen() {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const { defer } = useOnboardingGate();
  const { steps, step, stepIndex, isLastStep, values, change, submitting, message, forward, back } =
    useQuestionnaire();

  return (
    <>
      <Stack.Screen
        options={{
          headerShown: true,
          title: "Добро пожаловать",
          headerBackVisible: false,
          headerLeft: () => null,
          gestureEnabled: false,
        }}
      />
      <ScrollView
        // Each step starts at its top.
        key={step}
        keyboardShouldPersistTaps="handled"
        style={{ backgroundColor: colors.bg0 }}
        contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}
      >
        <Text style={[styles.progress, { color: colors.text1 }]}>
          {`Шаг ${stepIndex + 1} из ${steps.length} · ${step}`}
        </Text>
        {step === "Кто вы" ? (
          <AboutYouCard values={values} onChange={change} disabled={submitting} />
        ) : (
          <YourPathCard
            values={values}
            onChange={change}
            disabled={submitting}
            lineageAsked={asksLineage(steps, values.answers)}
          />
        )}
        {message ? <InlineError message={message} /> : null}
        <View style={styles.actions}>
          {stepIndex > 0 ? <RetryButton label="Назад" disabled={submitting} onPress={back} /> : null}
          <PrimaryButton
            label={isLastStep ? "Готово" : "Дальше"}
            busy={submitting}
            onPress={forward}
            style={styles.forward}
          />
        </View>
        <Touchable
          aria-label="Ответить позже"
          accessibilityHint="Вопросы появятся снова при следующем запуске приложения"
          disabled={submitting}
          onPress={defer}
          style={[styles.later, submitting && styles.disabled]}
        >
          <Text style={[styles.laterText, { color: colors.text1 }]}>
            Ответить позже — спросим при следующем запуске
          </Text>
        </Touchable>
      </ScrollView>
    </>
  );
}

const styles = StyleSheet.create({
  content: {
    width: "100%",
    maxWidth: 560,
    alignSelf: "center",
    paddingHorizontal: 16,
    paddingTop: 12,
    gap: 16,
  },
  progress: { fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 20 },
  actions: { flexDirection: "row", gap: 12 },
  forward: { flex: 1, minHeight: hitTarget + 8 },
  disabled: { opacity: 0.6 },
  later: { minHeight: hitTarget, alignItems: "center", justifyContent: "center", borderRadius: radius.sm },
  laterText: {
    // Two lines of much the same length.
    maxWidth: 224,
    fontFamily: fonts.bodyMedium,
    fontSize: 15,
    lineHeight: 22,
    textAlign: "center",
    textDecorationLine: "underline",
  },
});

import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";

import { UnionButton } from "../../ui/union-button";
import type { CandidateStep } from "../candidate-step";
import type { Candidate } from "../use-candidate";

import { Card } from "@/shell/ui/card";
import { InlineError } from "@/shell/ui/inline-error";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { candidate: Candidate; step: CandidateStep; name: string };

/** The one thing that the viewer can do with this member now. */
export function CandidateActionCard({ candidate, step, name }: Props) {
  return (
    <Card style={styles.card}>
      <Step candidate={candidate} step={step} name={name} />
      {candidate.actionError === null ? null : <InlineError message={candidate.actionError} />}
    </Card>
  );
}

function Step({ candidate, step, name }: Props) {
  const { running, busy, answer } = candidate;
  switch (step.kind) {
    case "own":
      return <Words title="Это ваша анкета" text="Так её видят другие участники Знакомств." />;
    case "write":
      return (
        <Words title="Знакомство взаимно — можно писать.">
          <UnionButton
            label="Написать"
            accessibilityLabel={`Написать ${name}`}
            busy={running === "write"}
            disabled={busy && running !== "write"}
            onPress={candidate.write}
          />
        </Words>
      );
    case "waiting":
      return (
        <Words text="Запрос на знакомство отправлен. Как только человек ответит взаимностью, откроется переписка." />
      );
    case "answer": {
      const { id, isSuperlike, message } = step.request;
      return (
        <Words
          title={isSuperlike ? "Вам суперлайк!" : "Хочет познакомиться с вами"}
          text={message ? `«${message}»` : undefined}
        >
          <View style={styles.buttons}>
            <UnionButton
              grow
              kind="secondary"
              label="Отклонить"
              busy={running === "decline"}
              disabled={busy}
              onPress={() => answer(id, "decline")}
            />
            <UnionButton
              grow
              label="Принять"
              busy={running === "accept"}
              disabled={busy}
              onPress={() => answer(id, "accept")}
            />
          </View>
        </Words>
      );
    }
    case "connect":
      return (
        <UnionButton
          label="Познакомиться"
          busy={running === "connect"}
          disabled={busy && running !== "connect"}
          onPress={candidate.connect}
        />
      );
  }
}

function Words({ title, text, children }: { title?: string; text?: string; children?: ReactNode }) {
  const { colors } = useTheme();
  return (
    <>
      {title ? (
        <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
          {title}
        </Text>
      ) : null}
      {text ? <Text style={[styles.text, { color: colors.text1 }]}>{text}</Text> : null}
      {children}
    </>
  );
}

const styles = StyleSheet.create({
  card: { gap: 12 },
  title: { fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 22 },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  buttons: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
});

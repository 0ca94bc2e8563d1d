import { router } from "expo-router";
import { useState } from "react";

import type { LabelAnswer as Answer } from "../use-label-shot";
import { LabelProductForm } from "./label-product-form";
import { LabelProductSent } from "./label-product-sent";
import { SectionPage } from "./section-page";
import { VerdictCard } from "./verdict-card";

import { Button } from "@/shell/ui/button";

type Props = { barcode: string; answer: Answer; onRetake: () => void };

/** The verdict on the photographed ingredients, and the way to let the next person have it too. */
export function LabelAnswer({ barcode, answer, onRetake }: Props) {
  const [sent, setSent] = useState(false);
  return (
    <SectionPage title="Ответ по снимку">
      <VerdictCard result={answer.result} />
      {sent ? (
        <LabelProductSent
          onScanner={() => router.dismissTo("/wellness/scan")}
          onHistory={() => router.navigate("/wellness/history")}
        />
      ) : (
        <LabelProductForm barcode={barcode} answer={answer} onSent={() => setSent(true)} />
      )}
      <Button label={sent ? "Снять ещё состав" : "Переснять состав"} onPress={onRetake} />
    </SectionPage>
  );
}

import { useEffect, useRef, useState } from "react";

import { DEFAULT_DENSITY, readDensity, writeDensity, type GridDensity } from "../deck-preferences";
import { nextDensity } from "./feed";

/** How many candidates stand in a row, as the member chose it last. */
export function useGridDensity(): { columns: GridDensity; changeDensity: () => void } {
  const [columns, setColumns] = useState<GridDensity>(DEFAULT_DENSITY);
  const isChosen = useRef(false);
  useEffect(() => {
    void readDensity().then((stored) => {
      if (!isChosen.current) setColumns(stored);
    });
  }, []);
  return {
    columns,
    changeDensity() {
      isChosen.current = true;
      const chosen = nextDensity(columns);
      setColumns(chosen);
      void writeDensity(chosen);
    },
  };
}

import { render, screen } from "@testing-library/react-native";
import { Text } from "react-native";

import { RowBoundary } from "./row-boundary";

type Record = { name: string | null };

const Row = ({ record }: { record: Record }) => <Text>{record.name?.trim() ?? fail()}</Text>;
const fail = (): never => {
  throw new Error("no name");
};
const list = (records: Record[]) =>
  records.map((record, index) => (
    <RowBoundary key={index} of={record}>
      <Row record={record} />
    </RowBoundary>
  ));

test("a row that can't be drawn costs that row, until a better record comes", () => {
  jest.spyOn(console, "error").mockImplementation();
  const anna = { name: "Анна" };
  const { rerender } = render(<>{list([anna, { name: null }])}</>);
  screen.getByText("Анна");
  screen.getByText("Эту запись не удалось показать");

  rerender(<>{list([anna, { name: "Иван" }])}</>);
  screen.getByText("Иван");
  expect(screen.queryByText("Эту запись не удалось показать")).toBeNull();
});

import type { ContactRequest } from "./people-api";

/** From so many on, nobody needs to hear how many more requests they may send today. */
const PLENTY = 3;

export const CONTACTS_REQUEST_STATUS_LABELS: Readonly<Record<ContactRequest["status"], string>> = {
  pending: "Ждёт ответа",
  accepted: "Контакты открыты",
  declined: "Отказано",
  cancelled: "Отозван",
};

export function showRemainingToday(remainingToday: number): boolean {
  return remainingToday < PLENTY;
}

type Asked = Pick<ContactRequest, "direction" | "status">;

export function canRespond({ direction, status }: Asked): boolean {
  return direction === "incoming" && status === "pending";
}

export function canCancel({ direction, status }: Asked): boolean {
  return direction === "outgoing" && status === "pending";
}

export function canWrite({ status }: Asked): boolean {
  return status === "accepted";
}

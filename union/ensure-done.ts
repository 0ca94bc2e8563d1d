import { unlessArrived } from "@/shell/api/send-once";

/** A change whose answer was lost has failed only when the portal shows nothing of it. */
export async function ensureDone(request: Promise<void>, isDone: () => Promise<boolean>): Promise<void> {
  await unlessArrived(
    request.then(() => true),
    async () => (await isDone()) || null,
  );
}

import type { EditedProfile, ProfileAutosave } from "../profile-autosave";

type FieldError = { field: "status" | "age" | "height"; message: string };

/** What each part of the profile's form works with. */
export type SectionProps = {
  autosave: ProfileAutosave;
  profile: EditedProfile;
  /** One field at a time has one. */
  error: FieldError | null;
  onError: (error: FieldError | null) => void;
};

export function errorOf(field: FieldError["field"], error: FieldError | null): string | null {
  return error?.field === field ? error.message : null;
}

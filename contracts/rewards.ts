/**
 * Holds the ledger entry types, fraud reasons, revoke limit and cookie settings of the rewards.
 */
export const REWARDS_LEDGER_TYPES = [
  "welcome",
  "referral_l1",
  "referral_l2",
  "admin_revoke",
  "reserve",
  "commit",
  "release",
] as const;

export const REWARDS_FRAUD_REASONS = [
  "self_invite",
  "email_alias",
  "device_match",
  "ip_match",
  "monthly_cap",
] as const;

export const REWARDS_REVOKE_REASON_MAX = 300;

export const REWARDS_REF_COOKIE = "tk_ref";
/**
 * 30 days make 2,592,000 seconds, the unit that a cookie's Max-Age takes.
 */
export const REWARDS_REF_COOKIE_MAX_AGE_SECONDS = 30 * 24 * 60 * 60;
export const REWARDS_DEVICE_COOKIE = "tk_fp";

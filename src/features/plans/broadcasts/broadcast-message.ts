import type { Maybe } from '@lib/values/presence';

/** The fields that the full message and its light copies share. */
export interface BroadcastMessage {
  readonly id: string;
  readonly message: Maybe<string>;
  readonly userIds: readonly string[];
  readonly isHidden: boolean;
  readonly createdAt: Maybe<Date>;
  readonly createdBy: { readonly name: Maybe<string> } | null;
}

import type { Maybe } from '@lib/values/presence';

/** What the full message and the screens' copies of it have in common. */
export interface BroadcastMessage {
  readonly id: string;
  readonly message: Maybe<string>;
  readonly userIds: readonly string[];
  readonly isHidden: boolean;
  readonly createdAt: Maybe<Date>;
  readonly createdBy: { readonly name: Maybe<string> } | null;
}

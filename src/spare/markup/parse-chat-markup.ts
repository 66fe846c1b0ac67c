import { safeHref } from '@lib/links/safe-href';
import type { Maybe } from '@lib/values/presence';

export interface ChatMarkup {
  isBold: boolean;
  parts: { text: string; href?: string }[];
}

/** Reads a message for a chat tool, which may have one `<address|label>` link, and stars around the whole text for bold. */
export function parseChatMarkup(message: Maybe<string>): ChatMarkup {
  const whole = message ?? '';
  const isBold = whole.length > 1 && whole.startsWith('*') && whole.endsWith('*');
  const plain = (text: string) => (isBold ? text.replaceAll('*', '') : text);

  const link = /^([^<]*)<([^|>]*)\|([^>]*)>(.*)$/s.exec(whole);
  if (!link) return { isBold, parts: [{ text: plain(whole) }] };

  const [, before = '', target = '', label = '', after = ''] = link;
  const href = /^\s*tel:/i.test(target) ? undefined : safeHref(target);

  return {
    isBold,
    parts: [{ text: `${plain(before)} ` }, { text: plain(label), href }, { text: ` ${plain(after)}` }],
  };
}

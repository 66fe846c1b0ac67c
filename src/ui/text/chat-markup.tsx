import { isExternalHref } from '@lib/links/safe-href';
import { parseChatMarkup } from '@lib/markup/parse-chat-markup';
import type { Maybe } from '@lib/values/presence';

/** A message written for a chat tool, with its link and its bold face. */
export function ChatMarkup({ message }: { message: Maybe<string> }) {
  const { isBold, parts } = parseChatMarkup(message);

  const content = parts.map(({ text, href }, index) =>
    href ? (
      <a
        key={index}
        href={href}
        target={isExternalHref(href) ? '_blank' : undefined}
        rel="noopener noreferrer"
        className="underline focus-ring"
      >
        {text}
      </a>
    ) : (
      text
    ),
  );

  return isBold ? <strong className="font-semibold">{content}</strong> : content;
}

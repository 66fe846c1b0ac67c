import type { Maybe } from '@lib/values/presence';
import { OutsideLink } from '@ui/navigation/outside-link';
import { parseChatMarkup } from '../markup/parse-chat-markup';

/** Shows a message that was written for a chat tool, with its link and bold text. */
export function ChatMarkup({ message }: { message: Maybe<string> }) {
  const { isBold, parts } = parseChatMarkup(message);

  const content = parts.map(({ text, href }, index) =>
    href ? (
      <OutsideLink key={index} href={href}>
        {text}
      </OutsideLink>
    ) : (
      text
    ),
  );

  return isBold ? <strong className="font-semibold">{content}</strong> : content;
}

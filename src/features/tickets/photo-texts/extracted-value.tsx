import { CONFIDENCE_INDEX, isVerifiedConfidence } from '@lib/hauling/tickets';
import type { Maybe } from '@lib/values/presence';
import { Badge } from '@ui/badges/badge';
import { observer } from 'mobx-react-lite';
import { findQuantity, findValue, type ReadPhoto } from './ticket-value-matcher';

interface Props {
  attachments: readonly ReadPhoto[];
  value: Maybe<string | number>;
  isNumber?: boolean;
}

/** Shows whether a typed value can be read on the ticket's photos. It shows nothing until a photo has been read. */
export const ExtractedValue = observer(function ExtractedValue({ attachments, value, isNumber }: Props) {
  if (!attachments.some(({ textractionData }) => textractionData)) return null;

  const match = isNumber ? findQuantity(attachments, value) : findValue(attachments, value);
  if (match) {
    const isSure = isVerifiedConfidence(match);

    return (
      <Badge tone={isSure ? 'green' : 'yellow'} icon={isSure ? 'check' : undefined}>
        On photo: {Math.round(match[CONFIDENCE_INDEX])}% sure
      </Badge>
    );
  }

  const similar = findValue(attachments, value, { isNumber, fuzzy: true });
  return <Badge tone="red">{similar ? `Photo reads ${similar[0]}` : 'Not on the photo'}</Badge>;
});

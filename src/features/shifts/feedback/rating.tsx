import type { Maybe } from '@lib/values/presence';
import { Badge } from '@ui/badges/badge';

/** Five stars is praise; anything less is a complaint. */
export function Rating({ rating }: { rating: Maybe<number> }) {
  if (!rating) return null;

  return (
    <Badge icon="star" tone={rating === 5 ? 'green' : rating > 2 ? 'orange' : 'red'}>
      {rating}
      <span className="sr-only"> of 5 stars</span>
    </Badge>
  );
}

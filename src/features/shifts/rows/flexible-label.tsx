import { Badge } from '@ui/badges/badge';

/** Marks a shift whose start the trucker may move. */
export function FlexibleLabel() {
  return (
    <Badge variant="outline" size="sm">
      Flexible
    </Badge>
  );
}

import { MapLink, type MapLinkProps } from '../navigation/map-link';
import { CardRow } from './card-row';

export function CardAddressRow({ children, ...position }: MapLinkProps) {
  return <CardRow label="Address">{children && <MapLink {...position}>{children}</MapLink>}</CardRow>;
}

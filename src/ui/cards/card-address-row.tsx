import { MapLink, type MapLinkProps } from '../navigation/map-link';
import { CardRow } from './card-row';

export function CardAddressRow({
  label = 'Address',
  children,
  ...position
}: MapLinkProps & { label?: string }) {
  return <CardRow label={label}>{children && <MapLink {...position}>{children}</MapLink>}</CardRow>;
}

import { Badge } from '@ui/badges/badge';
import { Dialog } from '@ui/overlays/dialog';
import { StatusBadge } from '@ui/status/status-badge';

/** In the order in which a shift gets them. */
const BADGES = [
  { badge: <Badge>Planned</Badge>, meaning: 'No trucker was chosen yet.' },
  { badge: <Badge>Lined up</Badge>, meaning: 'A trucker was chosen, but has no offer yet.' },
  {
    badge: <Badge tone="blue">Ordered</Badge>,
    meaning: 'The customer has ordered the truck from the branch. No trucker has an offer yet.',
  },
  { badge: <StatusBadge status="offered" />, meaning: 'The trucker has not answered the offer yet.' },
  { badge: <StatusBadge status="accepted" />, meaning: 'The trucker will do the work.' },
  { badge: <Badge tone="green">Acknowledged</Badge>, meaning: 'The driver has confirmed the shift.' },
  { badge: <Badge tone="green">On the move</Badge>, meaning: 'The driver’s phone is sending positions.' },
  { badge: <StatusBadge status="rejected" />, meaning: 'The trucker has refused the offer.' },
  {
    badge: <StatusBadge status="returned" />,
    meaning: 'The trucker has accepted the shift, and then given it back.',
  },
  { badge: <StatusBadge status="withdrawn" />, meaning: 'The branch has taken its offer back.' },
  { badge: <StatusBadge status="cancelled" />, meaning: 'The truck is no longer needed.' },
];

/** Explains the badges of a lineup's shifts. */
export function LegendDialog({ onClose }: { onClose: () => void }) {
  return (
    <Dialog title="Legend" onClose={onClose}>
      <dl className="grid grid-cols-[auto_minmax(0,1fr)] items-baseline gap-x-4 gap-y-2.5">
        {BADGES.map(({ badge, meaning }) => (
          <div key={meaning} className="contents">
            <dt>{badge}</dt>
            <dd>{meaning}</dd>
          </div>
        ))}
      </dl>
    </Dialog>
  );
}

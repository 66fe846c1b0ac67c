import { LoadingEllipsis } from '@spare/loading/loading-ellipsis';
import { ImagePreloader } from '@spare/media/image-preloader';
import { IconForStatus } from '@spare/status/icon-for-status';
import { StatusList } from '@spare/status/status-list';
import { ChatMarkup } from '@spare/text/chat-markup';
import { TruncatedText } from '@spare/text/truncated-text';
import { useState } from 'react';
import { ColorHexPicker } from '../colors/color-hex-picker';
import { Specimen } from '../gallery/specimen';
import { Expandable } from '../layout/expandable';
import { LoadingBar } from '../loading/loading-bar';
import { Spinner } from '../loading/spinner';
import { ImageViewer } from '../media/image-viewer';
import { Qr } from '../media/qr';
import { StatusBadge } from '../status/status-badge';
import { BoldFirstWord } from '../text/bold-first-word';
import { ExpiringLabel } from '../text/expiring-label';
import { Facts } from '../text/facts';
import { Markdown } from '../text/markdown';
import { Mentions } from '../text/mentions';
import { Avatar } from './avatar';
import { Badge } from './badge';
import { CircleIcon } from './circle-icon';

const STATUSES = [
  'editing',
  'submitted',
  'approved',
  'complete',
  'rejected',
  'cancelled',
  'ready_for_work',
  'in_progress',
  'in_verification',
  'returned',
  'overdue',
  'expired',
];

const NOTES = `## Site access

Enter from the **north gate** and follow the [haul route](https://example.com).

- Tarps are required
- No idling near the school

> Call the foreman ten minutes out.`;

const TICKET_PHOTO = `data:image/svg+xml,${encodeURIComponent(
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 120 120"><path d="M0 0h120v120H0z" fill="#f5efdc"/>
  <text x="14" y="32" font-family="monospace">No. 48211</text><path d="M14 52h92M14 70h70M14 88h84" stroke="#998"/></svg>`,
)}`;

const NEXT_CENTURY = new Date('2100-01-01');

export function DisplayGallery() {
  const [color, setColor] = useState<string | null>('#16a34a');

  return (
    <>
      <Specimen title="Statuses">
        {STATUSES.map((status) => (
          <StatusBadge key={status} status={status} />
        ))}
      </Specimen>

      <Specimen title="Status icons and counts">
        {STATUSES.map((status) => (
          <IconForStatus key={status} status={status} size="lg" />
        ))}
        <StatusList counts={{ submitted: 4, approved: 11 }} />
      </Specimen>

      <Specimen title="Badges and avatars">
        <Badge icon="tag">Night work</Badge>
        <Badge tone="accent" variant="solid" size="xs">
          New
        </Badge>
        <Badge variant="outline" onClick={() => {}}>
          24-1180
        </Badge>
        <Avatar name="Dana Whitlock" size="sm" />
        <Avatar name="Marcus Oyelaran" />
        <Avatar name="Priya Raman" size="lg" />
        <CircleIcon icon="truck" />
        <CircleIcon icon="incident" tone="red" />
      </Specimen>

      <Specimen title="Waiting">
        <Spinner />
        <LoadingBar />
        <span>
          Solving
          <LoadingEllipsis />
        </span>
      </Specimen>

      <Specimen title="Text" layout="stack">
        <Markdown text={NOTES} />
        <p>
          <Facts of={['24-1180', 'Halvorsen Paving', '1,240 tons']} />
        </p>
        <p>
          <Mentions
            text="@Dana the north gate is open, @Marcus has the key."
            names={['Dana', 'Marcus']}
            ownName="Dana"
          />
        </p>
        <p>
          <ChatMarkup message="Truck 218 is late: <https://example.com|see the shift>" />
        </p>
        <p>
          <BoldFirstWord text="Cancelled by the customer" />{' '}
          <ExpiringLabel expiresAfter={NEXT_CENTURY}>
            <Badge tone="accent" size="xs">
              New
            </Badge>
          </ExpiringLabel>
        </p>
        <TruncatedText>Stage along the frontage road until called</TruncatedText>
        <Expandable label="QR code">
          <Qr text="https://example.com" />
        </Expandable>
      </Specimen>

      <Specimen title="Pictures: one to enlarge and turn, one that is still being prepared">
        <ImageViewer src={TICKET_PHOTO} alt="Ticket 48211" />
        <ImagePreloader src={TICKET_PHOTO} alt="Ticket 48211" className="size-24 rounded-control border" />
      </Specimen>

      <Specimen title="Color picker">
        <ColorHexPicker selected={color} onSelect={setColor} />
      </Specimen>
    </>
  );
}

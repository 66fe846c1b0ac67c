import { useState } from 'react';
import { ColorHexPicker } from '../colors/color-hex-picker';
import { Specimen } from '../gallery/specimen';
import { Expandable } from '../layout/expandable';
import { LoadingBar } from '../loading/loading-bar';
import { LoadingEllipsis } from '../loading/loading-ellipsis';
import { Spinner } from '../loading/spinner';
import { Qr } from '../media/qr';
import { IconForStatus } from '../status/icon-for-status';
import { StatusBadge } from '../status/status-badge';
import { StatusList } from '../status/status-list';
import { Markdown } from '../text/markdown';
import { TruncatedText } from '../text/truncated-text';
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
        <StatusList
          alwaysShow={['editing', 'submitted', 'approved']}
          counts={{ submitted: 4, approved: 11 }}
        />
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
        <CircleIcon icon="truck" isSolid />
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
        <TruncatedText>Stage along the frontage road until called</TruncatedText>
        <Expandable label="QR code">
          <Qr text="https://example.com" />
        </Expandable>
      </Specimen>

      <Specimen title="Color picker">
        <ColorHexPicker selected={color} onSelect={setColor} />
      </Specimen>
    </>
  );
}

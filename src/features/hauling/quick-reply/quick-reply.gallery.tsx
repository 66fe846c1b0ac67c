import { sleep } from '@core/tasks/waits';
import { Flash, type FlashOptions } from '@platform/flash/flash';
import { Specimen } from '@ui/gallery/specimen';
import { type QuickReplyData, QuickReplyFlash } from './quick-reply-flash';

const DRIVER_MESSAGE: FlashOptions<QuickReplyData> = {
  message: 'Plant 2 is down. Load at the Fairmont plant.',
  sticky: true,
  data: { isActiveDriver: true, createComment: () => sleep(500) },
};

export function QuickReplyGallery() {
  return (
    <Specimen title="A message to a driver" layout="bare" className="lg:grid-cols-2">
      <QuickReplyFlash flash={new Flash(0, DRIVER_MESSAGE, () => {})} />
    </Specimen>
  );
}

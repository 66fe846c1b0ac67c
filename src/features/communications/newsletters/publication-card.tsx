import { addDays } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import type { Newsletter } from '@records/content/newsletter';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { DateInput } from '@ui/dates/date-input';
import { useReadersToday } from '@ui/dates/use-today';
import type { FormController } from '@ui/forms/form-controller';
import type { GlyphName } from '@ui/icons/glyphs';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { ApplyBtn } from '@ui/overlays/apply-btn';
import { Dialog } from '@ui/overlays/dialog';
import { PopoverPanel } from '@ui/overlays/popover-panel';
import type { Tone } from '@ui/theme/tone';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { DeleteNewsletterBtn } from './delete-newsletter-btn';
import type { NewsletterDraft } from './newsletter-draft';
import { type Publication, type PublicationAction, publicationOf } from './publication';

interface Props {
  newsletter: Newsletter;
  form: FormController<NewsletterDraft, Newsletter>;
}

interface Option {
  action: PublicationAction;
  label: string;
  help: string;
}

const LOOKS: Record<Publication, { label: string; icon: GlyphName; tone: Tone }> = {
  draft: { label: 'Publish', icon: 'paper-plane', tone: 'accent' },
  scheduled: { label: 'Scheduled', icon: 'calendar-check', tone: 'yellow' },
  published: { label: 'Published', icon: 'check-circle', tone: 'green' },
};

const SCHEDULE: Option = {
  action: 'schedule',
  label: 'Schedule Publication',
  help: 'Notifications go out at 7:00 am on the scheduled day.',
};
const NOW: Option = {
  action: 'publish',
  label: 'Publish Now',
  help: 'Notifications go out immediately.',
};
const UNPUBLISH: Option = {
  action: 'unpublish',
  label: 'Unpublish',
  help: 'Notifications sent cannot be undone.',
};

const OPTIONS: Record<Publication, readonly Option[]> = {
  draft: [SCHEDULE, NOW],
  scheduled: [UNPUBLISH, NOW],
  published: [UNPUBLISH],
};

/** Shows whether the newsletter is published, with the buttons that change this. Each button also saves the form's text. */
export const PublicationCard = observer(function PublicationCard({ newsletter, form }: Props) {
  const [isScheduling, setIsScheduling] = useState(false);
  const today = useReadersToday();
  const draft = form.model;

  const publication = publicationOf(newsletter, today);
  const { label, icon, tone } = LOOKS[publication];
  const day = formatDay(newsletter.publishedOn, 'MMMM D, YYYY');

  // A newsletter without an audience would reach nobody.
  const options = OPTIONS[publication].filter((option) => option === UNPUBLISH || draft.isValidToPublish);

  const help = {
    draft: 'Nobody is notified until you publish.',
    scheduled: `Goes out on ${day} at 7:00 am.`,
    published: day ? `Out since ${day}.` : 'It is out.',
  }[publication];

  function choose({ action }: Option) {
    if (action === 'schedule') setIsScheduling(true);
    else form.submit(action);
  }

  function confirmSchedule() {
    setIsScheduling(false);
    form.submit('schedule');
  }

  return (
    <Card title="Publication">
      <CardBody className="grid justify-items-start gap-3">
        <PopoverPanel
          aria-label="Publication"
          placement="bottom start"
          className="w-72 p-1"
          trigger={
            <Btn
              icon={icon}
              iconEnd="chevron-down"
              variant={publication === 'draft' ? 'primary' : undefined}
              tone={publication === 'draft' ? undefined : tone}
              isPending={form.isSubmitting}
              isDisabled={publication === 'draft' && !draft.isValidToPublish}
            >
              {label}
            </Btn>
          }
        >
          {(close) => (
            <List aria-label="Publication" size="xs">
              {options.map((option) => (
                <ListItem
                  key={option.action}
                  title={option.label}
                  subtitle={option.help}
                  onClick={() => {
                    close();
                    choose(option);
                  }}
                />
              ))}
            </List>
          )}
        </PopoverPanel>

        <p className="text-ink-muted">
          {publication === 'draft' && !draft.isValidToPublish
            ? 'Write the text and choose an audience to publish it.'
            : help}
        </p>
        <DeleteNewsletterBtn newsletter={newsletter} />
      </CardBody>

      {isScheduling && (
        <Dialog
          title="Schedule Publication"
          description={SCHEDULE.help}
          size="sm"
          onClose={() => setIsScheduling(false)}
          actions={
            <>
              <Btn onClick={() => setIsScheduling(false)}>Cancel</Btn>
              <ApplyBtn variant="primary" isDisabled={!draft.day} onClick={confirmSchedule}>
                Schedule
              </ApplyBtn>
            </>
          }
        >
          <DateInput
            label="Publish on"
            // The notifications of today have gone out at 7:00 am. For today, there is "Publish Now".
            min={addDays(today, 1)}
            value={draft.day}
            onChange={(picked) => {
              draft.day = picked;
            }}
          />
        </Dialog>
      )}
    </Card>
  );
});

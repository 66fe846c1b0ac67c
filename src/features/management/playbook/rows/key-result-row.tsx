import { useService } from '@core/services/use-service';
import { saveValues } from '@data/persistence/save-values';
import { CommentThread } from '@features/record-controls/comments/comment-thread';
import { joinPresent } from '@lib/text/join';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { FormGrid } from '@ui/forms/form-section';
import { Icon } from '@ui/icons/icon';
import { InlineEditor } from '@ui/inline-editors/inline-editor';
import { KeepsEntries } from '@ui/inputs/keeps-entries';
import { TextInput } from '@ui/inputs/text-input';
import { useScrollIntoView } from '@ui/scrolling/use-scroll-into-view';
import { StatusBadge } from '@ui/status/status-badge';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { Button } from 'react-aria-components';
import type { KeyResult } from '../tree/objective-tree';
import { timeSpent } from '../tree/time-spent';
import { CaptainEditor } from './captain-editor';
import { KeyResultProgress } from './key-result-progress';
import type { PlaybookContext } from './playbook-context';
import { Progress } from './progress';

/** A key result of an objective. If it is selected, it also shows its people, its progress and its comments. */
export const KeyResultRow = observer(function KeyResultRow({
  keyResult,
  playbook: { screen, reload },
  children,
}: {
  keyResult: KeyResult;
  playbook: PlaybookContext;
  /** The objectives beneath this key result. */
  children: ReactNode;
}) {
  const today = useService(DateTimeFormatter).readersToday();
  const isSelected = screen.isWinSelected(keyResult.id);
  const isLinkedTo = screen.win === keyResult.id;
  const row = useScrollIntoView<HTMLLIElement>({ when: isLinkedTo });

  const isScrapped = keyResult.status === 'scrapped';

  return (
    <li ref={row} id={`commentable-${keyResult.id}`} className={cn(isLinkedTo && 'bg-accent-soft')}>
      <div className="relative flex flex-wrap items-center gap-x-4 gap-y-1 px-gutter py-2 hover:bg-hover">
        <Icon name="flag" className="text-ink-subtle max-sm:hidden" />
        <div className="min-w-0 grow basis-52 wrap-anywhere">
          <Button
            aria-expanded={isSelected}
            className={cn(
              'cover-parent cursor-pointer text-left',
              isScrapped && 'text-ink-subtle line-through',
            )}
            onPress={() => screen.onSelectWin(keyResult.id)}
          >
            {joinPresent([keyResult.titleSummary, keyResult.title], ' - ')}
          </Button>
          <p className="text-[0.8125rem] text-ink-muted">{keyResult.owner?.name}</p>
        </div>
        {isScrapped ? (
          <StatusBadge status={keyResult.status} />
        ) : (
          <Progress
            label={keyResult.title ?? 'the key result'}
            fraction={keyResult.completionPercentageCalculated}
            timeSpent={timeSpent(keyResult, today)}
          />
        )}
      </div>

      <KeepsEntries items={isSelected ? [keyResult] : []} keyOf={({ id }) => id}>
        {() => (
          <div className="grid grid-cols-1 gap-4 px-gutter py-3">
            <KeyResultProgress keyResult={keyResult} afterUpdate={reload} />
            <FormGrid columns={2}>
              <CaptainEditor record={keyResult} part="owner" />
              <CaptainEditor record={keyResult} part="customerSuccessResponsiblePerson" />
              {(['titleSummaryExplicit', 'title'] as const).map((name) => (
                <InlineEditor
                  key={name}
                  label={name === 'title' ? 'Title' : 'Short title'}
                  value={keyResult[name] ?? ''}
                  blankLabel="Not set"
                  save={(value) => saveValues(keyResult, { [name]: value })}
                >
                  {(field) => <TextInput {...field} takesFocus />}
                </InlineEditor>
              ))}
            </FormGrid>
            <CommentThread on={keyResult} />
          </div>
        )}
      </KeepsEntries>
      <div className="ml-4">{children}</div>
    </li>
  );
});

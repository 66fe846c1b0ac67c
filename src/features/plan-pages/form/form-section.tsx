import { ErrorBoundary } from '@core/views/error-boundary';
import { type Plan, type PlanEditor, shouldRender } from '@features/plans/editor/plan-editor';
import { groupToMap } from '@lib/lists/group-by';
import { Card } from '@ui/cards/card';
import { Icon } from '@ui/icons/icon';
import { FieldLayout } from '@ui/inputs/field';
import { Heading, UnderHeading } from '@ui/layout/heading';
import { OnceNearView } from '@ui/scrolling/once-near-view';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { Section } from './sections/sections';

/** Guessed heights in pixels, for editors that are not drawn yet. */
const ROW_HEIGHT = 60;
const CARD_HEIGHT = 200;

interface Props {
  section: Section;
  plan: Plan;
  searchText: string;
  isOpen: boolean;
}

/** Returns the editors that apply to the plan and match the search. The headings above an editor count, too. */
export function matchingEditors(section: Section, plan: Plan, searchText: string): PlanEditor[] {
  return section.editors.filter(
    ({ keywords, card = '', when }) =>
      (!when || when(plan)) &&
      (shouldRender(keywords, searchText) || shouldRender([card, section.title], searchText)),
  );
}

interface CardProps {
  rows: readonly PlanEditor[];
  height: number;
  children: ReactNode;
}

function WhenNeeded({ rows, height, children }: CardProps) {
  if (rows.some(({ takesDefaults }) => takesDefaults)) return children;

  return <OnceNearView height={height}>{children}</OnceNearView>;
}

/**
 * Draws the editors of a section. If the user closes the section, or the search leaves out an editor, it is only hidden, so
 * that typed text stays. Most cards are drawn when they come near the view.
 */
export const FormSection = observer(function FormSection({ section, plan, searchText, isOpen }: Props) {
  const matches = matchingEditors(section, plan, searchText);
  const cards = groupToMap(matchingEditors(section, plan, ''), (editor) => editor.card ?? editor);
  const keyOf = (editor: PlanEditor) => section.editors.indexOf(editor);

  const draw = (editor: PlanEditor, className?: string) => (
    <div key={keyOf(editor)} hidden={!matches.includes(editor)} className={className}>
      <ErrorBoundary>
        <editor.Editor plan={plan} />
      </ErrorBoundary>
    </div>
  );

  return (
    <section
      aria-label={section.title}
      hidden={!isOpen || matches.length === 0}
      className="flex flex-col gap-3"
    >
      <Heading className="flex items-center gap-2 text-base font-semibold tracking-tight">
        <Icon name={section.icon} className="text-ink-subtle" />
        {section.title}
      </Heading>

      <UnderHeading>
        {[...cards].map(([card, rows]) => (
          <div
            key={typeof card === 'string' ? card : keyOf(card)}
            hidden={!rows.some((row) => matches.includes(row))}
            className="contents"
          >
            {typeof card === 'string' ? (
              <WhenNeeded rows={rows} height={rows.length * ROW_HEIGHT}>
                <Card title={card} shouldAnimate={false}>
                  <FieldLayout value="row">
                    {rows.map((row) => draw(row, 'grid grid-cols-1 gap-3 px-gutter py-3 empty:hidden'))}
                  </FieldLayout>
                </Card>
              </WhenNeeded>
            ) : (
              <WhenNeeded rows={rows} height={CARD_HEIGHT}>
                {draw(card, 'flex flex-col gap-3 empty:hidden')}
              </WhenNeeded>
            )}
          </div>
        ))}
      </UnderHeading>
    </section>
  );
});

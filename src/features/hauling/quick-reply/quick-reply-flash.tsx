import { assign } from '@core/reactive/assign';
import type { Run } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { Tries } from '@data/persistence/tries';
import type { Flash } from '@platform/flash/flash';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { StyledFlash } from '@ui/flash/styled-flash';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { type FormEvent, useState } from 'react';

const QUICK_REPLIES = ['Got it 👍', 'No', 'Almost there'];

export interface QuickReplyData {
  /** Whether the user is driving, and so needs larger text. */
  isActiveDriver?: boolean;
  /** Saves the reply, and fails if it is refused. */
  createComment: (body: string) => Run<unknown>;
}

function speak(text: string) {
  speechSynthesis.speak(assign(new SpeechSynthesisUtterance(text), { lang: 'en', rate: 0.7 }));
}

/** A message to a driver that one press answers. */
export const QuickReplyFlash = observer(function QuickReplyFlash({
  flash,
}: {
  flash: Flash<QuickReplyData>;
}) {
  const { isActiveDriver, createComment } = flash.data;

  const [ownReply, setOwnReply] = useState('');
  const [isShowingForm, setIsShowingForm] = useState(false);
  const [sentReply, setSentReply] = useState<string>();

  const [tries] = useState(() => new Tries());

  const createCommentTask = useTask({ policy: 'drop', captureErrors: true }, function* (body: string) {
    setIsShowingForm(false);
    yield* tries.run(() => createComment(body));
    setSentReply(body);

    yield* sleep(2000);
    flash.close();
  });

  function submit(event: FormEvent) {
    event.preventDefault();
    if (ownReply.trim()) createCommentTask.start(ownReply);
  }

  const choices = (
    <>
      {QUICK_REPLIES.map((reply) => (
        <Btn
          key={reply}
          isDisabled={createCommentTask.isRunning}
          onClick={() => createCommentTask.start(reply)}
        >
          {reply}
        </Btn>
      ))}
      <Btn icon="comment" isPending={createCommentTask.isRunning} onClick={() => setIsShowingForm(true)}>
        Reply
      </Btn>
      {'speechSynthesis' in window && (
        <Btn icon="volume" aria-label="Read aloud" tooltip="" onClick={() => speak(flash.message)} />
      )}
    </>
  );

  return (
    <StyledFlash
      flash={flash}
      icon="comment"
      className="border bg-raised text-ink"
      actions={!sentReply && !isShowingForm && choices}
    >
      <div className="grid gap-2.5">
        <p className={isActiveDriver ? 'text-lg' : undefined}>{flash.message}</p>
        <ServerErrors errors={createCommentTask.serverErrors} />
        {sentReply && <p className="font-medium text-success-ink">Sent: {sentReply}</p>}

        {isShowingForm && (
          <form className="grid grid-cols-[1fr_auto] gap-2 p-1" onSubmit={submit}>
            <TextInput label="Your reply" isLabelHidden takesFocus value={ownReply} onChange={setOwnReply} />
            <Btn type="submit" variant="primary">
              Send
            </Btn>
          </form>
        )}
      </div>
    </StyledFlash>
  );
});

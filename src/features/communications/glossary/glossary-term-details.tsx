import { joinPresent } from '@lib/text/join';
import type { GlossaryTerm } from '@records/content/glossary-term';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Recording } from '@ui/media/recording';
import { Markdown } from '@ui/text/markdown';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { GlossaryTermForm } from './glossary-term-form';

interface Props {
  glossaryTerm: GlossaryTerm;
  canEdit: boolean;
  /** Starts the recording as soon as the term opens. */
  autoPlay?: boolean;
  onEnded?: () => void;
  afterDelete: (deleted: GlossaryTerm) => void;
}

/** The meaning and the recording of an open term. Administrators can also edit it here. */
export const GlossaryTermDetails = observer(function GlossaryTermDetails(props: Props) {
  const { glossaryTerm, canEdit, autoPlay, onEnded, afterDelete } = props;
  const [isEditing, setIsEditing] = useState(false);

  return (
    <div className="grid grid-cols-1 justify-items-start gap-3">
      {glossaryTerm.definition ? (
        <Markdown text={glossaryTerm.definition} />
      ) : (
        <p className="text-ink-muted">Not defined yet</p>
      )}

      <Recording
        label={glossaryTerm.term ?? 'Term'}
        address={glossaryTerm.audioUrl}
        autoPlay={autoPlay}
        onEnded={onEnded}
      />

      {canEdit && (
        <div className="relative flex gap-1">
          <Btn
            size="sm"
            variant="ghost"
            icon="edit"
            aria-label={joinPresent(['Edit', glossaryTerm.term])}
            onClick={() => setIsEditing(true)}
          >
            Edit
          </Btn>
          <DeleteBtn model={glossaryTerm} afterDestroy={() => afterDelete(glossaryTerm)} />
        </div>
      )}

      {isEditing && <GlossaryTermForm glossaryTerm={glossaryTerm} onClose={() => setIsEditing(false)} />}
    </div>
  );
});

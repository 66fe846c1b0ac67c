import {
  type Formatter,
  type FormatterType,
  useFormatters,
} from '@features/record-controls/formatters/use-formatters';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { CardBody } from '@ui/cards/card';
import type { EmptyStateProps } from '@ui/states/empty-state';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { type ComponentProps, type ReactNode, useState } from 'react';
import { CreateExport } from './create-export';
import { FormatterOptions } from './formatter-options';

interface Props extends Omit<ComponentProps<typeof CreateExport>, 'selectedFormatter'> {
  brokerId: string;
  formatterType: FormatterType;
  /** Shows if the branch has no such formatter. */
  empty: EmptyStateProps;
  /** Further inputs of the form. */
  children?: ReactNode;
}

/** A form that exports records with one of the branch's formatters. Put it into a card. */
export const NewExport = observer(function NewExport(props: Props) {
  const { brokerId, formatterType, empty, children, ...exportProps } = props;
  const formatters = useFormatters({ brokerId, formatterType });
  const [chosen, setChosen] = useState<Formatter>();

  return (
    <LoadedItems from={formatters} empty={empty}>
      {(organizationFormatters) => {
        const selectedFormatter =
          chosen ?? (organizationFormatters.length === 1 ? organizationFormatters[0] : null);

        return (
          <CardBody className="grid grid-cols-1 gap-4">
            {children}
            <div className="flex flex-wrap items-end justify-between gap-4">
              <FormatterOptions
                {...{ organizationFormatters, selectedFormatter }}
                setSelectedFormatter={setChosen}
              />
              <CreateExport {...exportProps} selectedFormatter={selectedFormatter} />
            </div>
          </CardBody>
        );
      }}
    </LoadedItems>
  );
});

/** Says that the branch has no such formatter, and links to the page where its members can add one. */
export function noFormatterYet(formatterType: FormatterType, title: string): EmptyStateProps {
  return {
    title,
    description: 'A formatter decides what the file looks like.',
    action: (
      <BtnLinkTo to="~organization-formatters" query={{ selectedFormatterType: formatterType }}>
        Write a Formatter
      </BtnLinkTo>
    ),
  };
}

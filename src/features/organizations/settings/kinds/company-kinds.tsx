import { MemberPicker } from '@features/record-controls/pickers/people-pickers';
import { svgDataUrl } from '@lib/markup/svg-data-url';
import type { User } from '@records/users/user';
import type { OrganizationType } from '@session/navigation/perspectives';
import { addressField, addressValues } from '@ui/addresses/address-field';
import { AddressPicker } from '@ui/addresses/address-picker';
import { TextArea } from '@ui/inputs/text-area';
import { EditColorHex, ShowColorHex } from '@ui/settings/color-hex-setting';
import { EditValue } from '@ui/settings/edit-value';
import { SettingForm } from '@ui/settings/setting-form';
import type { SettingEditorProps } from '@ui/settings/setting-option';
import { ShowPhoneNumber } from '@ui/settings/show-phone-number';
import type { RowParts } from '../tables/setting-row';
import { shownAs } from './shown-as';

export const COLOR: RowParts = { customShowComponent: ShowColorHex, customEditComponent: EditColorHex };

export const ADDRESS: RowParts = { customEditComponent: EditAddress };

export const PHONE: RowParts = { attributeType: 'text', customShowComponent: ShowPhoneNumber };

export const LONG_TEXT: RowParts = { customEditComponent: EditLongText };

export const CONTACT: RowParts = {
  customShowComponent: shownAs((user: User) => user.name, 'None'),
  customEditComponent: EditContact,
  shouldRender: (sessionUser) => !sessionUser.isPeersContactInfoHidden,
};

export const LOGO: RowParts = {
  // Shown as an image, because an SVG cannot run scripts there.
  customShowComponent: shownAs(
    (svg: string) => <img src={svgDataUrl(svg)} alt="brand logo" className="h-6" />,
    'Not Set',
  ),
  customEditComponent: EditLogo,
};

function EditAddress(props: SettingEditorProps<string>) {
  return (
    <SettingForm
      editor={props}
      initial={addressValues(props.model, 'companyAddress')}
      toValues={(address) => ({ ...address })}
    >
      {(form) => (
        <AddressPicker {...addressField(form, 'companyAddress', { label: props.label })} isLabelHidden />
      )}
    </SettingForm>
  );
}

function EditLongText(props: SettingEditorProps<string>) {
  return <EditValue {...props}>{(field) => <TextArea {...field} takesFocus />}</EditValue>;
}

function EditLogo(props: SettingEditorProps<string>) {
  return (
    <EditValue
      {...props}
      problemOf={(text) => (!text || text.includes('<svg') ? null : 'This is no SVG image.')}
    >
      {(field) => <TextArea {...field} takesFocus hint="Paste the text of an SVG file." />}
    </EditValue>
  );
}

function EditContact(props: SettingEditorProps<User>) {
  const { model, attribute, label, value } = props;

  return (
    <SettingForm
      editor={props}
      initial={{ userId: value?.id ?? null }}
      toValues={({ userId }) => ({ [`${attribute}Id`]: userId })}
    >
      {(form) => (
        <MemberPicker
          {...form.field('userId', { label })}
          organization={{ type: model.modelName as OrganizationType, id: model.id }}
          isLabelHidden
          isClearable
        />
      )}
    </SettingForm>
  );
}

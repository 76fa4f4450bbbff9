import type { TextKey } from '../../../core/i18n/dictionary';
import type { ClientRequest } from '../../../core/records/accounts';
import type { MemberProfile } from '../../../core/records/gym';
import { takenByAccount } from '../../../core/server/account-refusal';
import { isPhoneInvalid } from '../../../core/text/phone';
import type { RecordForm } from '../../../ui/form/record-edit';
import { blankMemberProfile } from '../gym-rules';

/** People say and write phone numbers in groups; they are kept without the blanks between. */
const dialled = (phone: string | null): string | null => phone?.replace(/\s/g, '') || null;

export const profileRequest = (profile: MemberProfile): MemberProfile => ({
  ...profile,
  name: profile.name.trim(),
  phone: dialled(profile.phone),
});

export const profileFieldNames: RecordForm<MemberProfile, MemberProfile>['names'] = {
  name: 'gymColMember',
  phone: 'gymColPhone',
  address: 'gymAddress',
  birthDate: 'gymBirthDate',
  gender: ['gymGender', (gender, texts) => (gender ? texts.instant(`gymGender_${gender}`) : '')],
  emergencyName: 'gymEmergencyName',
  emergencyPhone: 'gymEmergencyPhone',
  healthNotes: 'gymHealthNotes',
  notes: 'gymNotes',
};

/** To be edited beside the card that still shows it; what the server worked out stays behind. */
export const copyOf = (profile: MemberProfile): MemberProfile => ({
  name: profile.name,
  phone: profile.phone,
  address: profile.address,
  birthDate: profile.birthDate,
  gender: profile.gender,
  emergencyName: profile.emergencyName,
  emergencyPhone: profile.emergencyPhone,
  healthNotes: profile.healthNotes,
  notes: profile.notes,
});

/** The account that a new member gets; fields left empty are not sent. */
export function clientRequest(profile: MemberProfile): ClientRequest {
  const { name, phone } = profileRequest(profile);
  const address = profile.address?.trim();
  return { name, ...(phone && { phoneNumber: phone }), ...(address && { address }) };
}

/** Whoever was searched for in vain is the new member: by name, or by phone. */
export function newMemberFrom(search: string): MemberProfile {
  const text = search.trim();
  return /^[0-9+ ]+$/.test(text)
    ? { ...blankMemberProfile(), phone: text }
    : blankMemberProfile(text);
}

/** What stands in the way of an account with this name and phone, where the server's words are known. */
export function memberRefusal(message: string, { phone }: MemberProfile): TextKey | null {
  const isInvalid = isPhoneInvalid(dialled(phone) ?? '');
  return takenByAccount(message, 'CLIENT') ?? (isInvalid ? 'invalidPhoneNumber' : null);
}

/**
 * Texts for an entry that was changed elsewhere while somebody edited it; the places {by},
 * {field}, {theirs} and {yours} must be spelled alike in both languages.
 */
export const revisionTexts = {
  changedMeanwhile: { en: 'Changed meanwhile ({by}).', ar: 'جرى تعديل في هذه الأثناء ({by}).' },
  changedElsewhere: { en: 'another device', ar: 'جهاز آخر' },
  checkNewSums: { en: 'Check the new sums, then save again.', ar: 'راجع المبالغ الجديدة، ثم احفظ مرة أخرى.' },
  emptyValue: { en: 'empty', ar: 'فارغ' },
  saveToKeepYours: { en: 'Save again to keep yours.', ar: 'احفظ مرة أخرى لاعتماد ما كتبته.' },
  theirsAndYours: { en: '{field}: {theirs} — yours: {yours}', ar: '{field}: {theirs} — ما كتبته: {yours}' },
};

/*
 * Defines the everyday tasks: their texts and icons, who may start them and where they are done.
 * `QuickActionsComponent` filters the list with `allowed` and runs the chosen entry. With a
 * `route`, the page there must listen for the id through `QuickActionsService`; without one,
 * `QuickActionDialogComponent` must have a case for it.
 */
import {
  ArrowLeftRight,
  BanknoteArrowDown,
  BanknoteArrowUp,
  Briefcase,
  type IconNode,
  Package,
  PackageCheck,
  ShoppingBag,
  ShoppingCart,
  UserPlus,
} from 'lucide';

import type { TextKey } from '../../core/i18n/dictionary';
import type { NavContext } from '../../shell/navigation/nav-items';
import type { ShopProfileService } from '../../shell/navigation/shop-profile.service';

export type QuickActionId =
  | 'newSale'
  | 'newPurchase'
  | 'expense'
  | 'withdrawCash'
  | 'depositCash'
  | 'addProduct'
  | 'addClient'
  | 'currencyExchange'
  | 'takeGoods';

/** What decides whether an action is offered. */
export type QuickActionContext = Pick<NavContext, 'can' | 'feature' | 'isAdmin'> &
  Pick<ShopProfileService, 'shows'>;

export interface QuickAction {
  /**
   * Pages listen for this id and the dialog is picked by it, so it has to be unique in the list.
   */
  id: QuickActionId;
  labelKey: TextKey;
  hintKey: TextKey;
  /** Colour of the icon. */
  tone: 'green' | 'blue' | 'amber' | 'red' | 'teal' | 'violet' | 'pink' | 'slate';
  icon: IconNode;
  /** The page that does it; without one, a dialog over the present page. */
  route?: string;
  /** The key with which the sale screen does the same. */
  saleKey?: string;
  /**
   * Judges by the context alone. `isAdmin` is a plain value there, while the others are questions
   * to call.
   */
  allowed(context: QuickActionContext): boolean;
}

/** Everyday tasks that can be started from any page, in the order of the menu. */
export const QUICK_ACTIONS: readonly QuickAction[] = [
  {
    id: 'newSale',
    labelKey: 'newSale',
    hintKey: 'qaNewSaleHint',
    tone: 'green',
    icon: ShoppingBag,
    route: '/dashboard',
    // The sale is made on the dashboard, so the right to sell is no use without access to that
    // page.
    allowed: ({ can }) => can('ADD_SALE') && can('PAGE_DASHBOARD'),
  },
  {
    id: 'newPurchase',
    labelKey: 'newPurchase',
    hintKey: 'qaNewPurchaseHint',
    tone: 'blue',
    icon: ShoppingCart,
    route: '/purchases',
    // With the feature switched off, the permission alone does not bring the action up.
    allowed: ({ can, feature }) => feature('suppliers') && can('PAGE_PURCHASES'),
  },
  {
    id: 'expense',
    labelKey: 'qaExpense',
    hintKey: 'qaExpenseHint',
    tone: 'amber',
    icon: Briefcase,
    saleKey: 'F4',
    // Either right is enough: a cashier with ADD_SALE may enter an expense without access to the
    // page of expenses.
    allowed: ({ can }) => can('ADD_SALE') || can('PAGE_EXPENSES'),
  },
  {
    id: 'withdrawCash',
    labelKey: 'qaWithdrawCash',
    hintKey: 'qaWithdrawCashHint',
    tone: 'red',
    icon: BanknoteArrowUp,
    // No permission is consulted, so it cannot be granted to anyone but an administrator.
    allowed: ({ isAdmin }) => isAdmin,
  },
  {
    id: 'depositCash',
    labelKey: 'contributeCapital',
    hintKey: 'qaDepositCashHint',
    tone: 'teal',
    icon: BanknoteArrowDown,
    saleKey: 'F3',
    allowed: ({ isAdmin }) => isAdmin,
  },
  {
    id: 'addProduct',
    labelKey: 'addProduct',
    hintKey: 'qaAddProductHint',
    tone: 'violet',
    icon: Package,
    route: '/products',
    allowed: ({ can }) => can('PAGE_PRODUCTS'),
  },
  {
    id: 'addClient',
    labelKey: 'addClient',
    hintKey: 'qaAddClientHint',
    tone: 'pink',
    icon: UserPlus,
    route: '/clients',
    // `shows` adds the kind of shop: a gym has no page of clients, so the action is dropped there
    // whatever the permissions.
    allowed: ({ can, shows }) => can('PAGE_CLIENTS') && shows('clients'),
  },
  {
    id: 'currencyExchange',
    labelKey: 'qaCurrencyExchange',
    hintKey: 'qaCurrencyExchangeHint',
    tone: 'slate',
    icon: ArrowLeftRight,
    allowed: ({ can, feature }) => feature('currencyExchange') && can('PAGE_CURRENCY_EXCHANGE'),
  },
  {
    id: 'takeGoods',
    labelKey: 'takeGoods',
    hintKey: 'qaTakeGoodsHint',
    tone: 'slate',
    icon: PackageCheck,
    saleKey: 'F5',
    allowed: ({ isAdmin }) => isAdmin,
  },
];
